import type { Api } from '../core/api.ts'
import { defineCollection } from '../core/collection.ts'
import { ok } from '../core/reply.ts'

interface Release {
  id: number
  platform: 'android' | 'ios'
  versionCode: number
  versionName: string
  downloadUrl: string
  /** 1 a full package, 2 a hot update. */
  updateType: number
  forceUpdate: number
}

/** None is seeded: the app is up to date until a test publishes one. */
const releases = defineCollection<Release>('releases')

export function releaseRoutes(api: Api) {
  api.open('get', '/app/version/check', ({ tenant, query }) => {
    const latest = releases(tenant).rows.findLast(({ platform }) => platform === query.platform)
    return ok(latest && latest.versionCode > Number(query.versionCode) ? latest : null)
  })
}
