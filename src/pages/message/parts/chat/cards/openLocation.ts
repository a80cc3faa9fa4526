import { getLocationAddress, getLocationTitle } from '@/domain/im/chat/bubbles'
import type { ImMessage } from '@/domain/im/message'
import { getMessagePoint } from '@/domain/im/chat/places'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { openLocation as openInMapApp } from '@/platform/location'
import { attempt } from '@/utils/attempt'

export async function openLocation(message: ImMessage) {
  const point = getMessagePoint(message)
  if (!point) return showToast(tr('位置信息不完整'))
  const place = { ...point, name: getLocationTitle(message), address: getLocationAddress(message), scale: 15 }
  if (!(await attempt(openInMapApp(place))).ok) showToast(tr('打开地图失败'))
}
