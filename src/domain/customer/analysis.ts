import { quickRange } from '@/domain/quickRanges'
import { isBlank } from '@/domain/values'
import { tr } from '@/locales'

export interface AnalysisCard {
  key: string
  label: string
  value?: unknown
  tone?: 'green' | 'purple' | 'red' | 'amber' | 'blue'
  note?: string
}

export interface AnalysisReply {
  cards?: AnalysisCard[]
  dateNote?: string
}

export interface TimeQuery {
  startDate: string
  endDate: string
  /** The name of a quick range, or "custom". */
  quickRange: string
}

export function timeQuery(name: string, now: Date): TimeQuery {
  const range = quickRange(name, now)
  return { startDate: range?.start ?? '', endDate: range?.end ?? '', quickRange: name }
}

export const dateLine = ({ startDate, endDate }: TimeQuery) =>
  [startDate, endDate].filter(Boolean).join(' ~ ') || tr('全部统计时间')

const signInFigures = (): AnalysisCard[] => [
  { key: 'loginSuccessUv', label: tr('手动登录人数'), tone: 'green' },
  { key: 'authResumeUv', label: tr('恢复登录态人数'), tone: 'purple' },
  { key: 'loginFailCount', label: tr('登录失败次数'), tone: 'red' },
  { key: 'deviceCount', label: tr('设备覆盖数'), tone: 'amber' },
  { key: 'modelCount', label: tr('机型覆盖数'), tone: 'blue' },
]

export const summaryCards = (cards: AnalysisCard[], customerTotal: number | null): AnalysisCard[] => [
  {
    key: 'customerTotal',
    label: tr('客户总数'),
    value: customerTotal,
    tone: 'blue',
    note: customerTotal === null ? tr('客户主档总量获取失败或暂无权限') : tr('按 C 端客户主档累计总量统计'),
  },
  ...signInFigures().map(
    (figure) =>
      cards.find(({ key }) => key === figure.key) ?? {
        ...figure,
        note: tr('当前筛选条件下暂无认证分析数据'),
      },
  ),
]

export function formatFigure(value: unknown): string {
  if (isBlank(value)) return '--'
  return Number.isNaN(Number(value)) ? String(value) : Number(value).toLocaleString()
}
