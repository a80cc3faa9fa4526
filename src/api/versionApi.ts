import type { AppVersionInfo } from '@/domain/update/version'
import { isBlank, type Id } from '@/domain/values'
import { http } from '@/utils/request'

interface VersionQuery {
  appType: string
  versionCode: number
  platform: string
}

/** A stored tenant wins over the one given here. */
export const checkUpdate = (params: VersionQuery, { tenantId }: { tenantId?: Id } = {}) =>
  http.get<Partial<AppVersionInfo> | null>('/app/version/check', {
    params,
    headers: { isToken: false },
    header: isBlank(tenantId) ? {} : { 'tenant-id': String(tenantId) },
  })
