import { isRecord, toNumber, toText } from '@/domain/values'

export const UpdateType = { fullPackage: 1, hot: 2 } as const

/** The server's record of a release, with whatever else it sent (the notes, in several shapes). */
export interface AppVersionInfo extends Record<string, unknown> {
  versionName: string
  versionCode: number
  downloadUrl: string
  iosDownloadUrl: string
  updateType: 1 | 2
  forceUpdate: 0 | 1
}

function updateTypeOf(given: number, downloadUrl: string) {
  if (given === UpdateType.fullPackage || given === UpdateType.hot) return given
  return /^[^?]*\.wgtu?(\?|$)/i.test(downloadUrl) ? UpdateType.hot : UpdateType.fullPackage
}

export function normalizeVersionInfo(data: unknown): AppVersionInfo | undefined {
  if (!isRecord(data)) return undefined
  const downloadUrl = toText(data.downloadUrl || data.url || '')
  return {
    ...data,
    versionName: toText(data.versionName || data.version || ''),
    versionCode: toNumber(data.versionCode),
    downloadUrl,
    iosDownloadUrl: toText(data.iosDownloadUrl || data.iosUrl || ''),
    updateType: updateTypeOf(toNumber(data.updateType), downloadUrl),
    forceUpdate: toNumber(data.forceUpdate) === 1 ? 1 : 0,
  }
}

export const promptKeyOf = ({ id, versionCode, updateType, downloadUrl, iosDownloadUrl }: AppVersionInfo) =>
  [id, versionCode, updateType, downloadUrl, iosDownloadUrl].join('|')

/** Empty for a full package. */
export const hotUpdateKeyOf = ({ id, updateType, downloadUrl }: AppVersionInfo) =>
  updateType === UpdateType.hot && (id || downloadUrl) ? [id, downloadUrl].join('|') : ''

export const goesThroughAppStore = ({ updateType }: AppVersionInfo, platform: string) =>
  platform === 'ios' && updateType === UpdateType.fullPackage

export const addressOf = (info: AppVersionInfo, platform: string) =>
  (goesThroughAppStore(info, platform) && info.iosDownloadUrl) || info.downloadUrl
