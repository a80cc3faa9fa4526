import { toNumber } from '@/domain/values'

export interface BannerCounts {
  urgentCount?: unknown
  relocationCount?: unknown
  timeChangeCount?: unknown
}

/** Empty when there is nothing to tell. */
export function bannerMessage({ urgentCount, relocationCount, timeChangeCount }: BannerCounts): string {
  const part = (value: unknown, unit: string) => {
    const count = Math.floor(toNumber(value))
    return count > 0 ? `${count}${unit}` : []
  }
  const parts = [
    part(urgentCount, ' 个紧急单'),
    part(relocationCount, ' 个挪车单'),
    part(timeChangeCount, ' 个时间变更单'),
  ].flat()
  return parts.length ? `有 ${parts.join('、')}待处理` : ''
}
