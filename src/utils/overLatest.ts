import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { orIfRefused } from '@/utils/request'

/**
 * An update takes a record whole, and somebody may have changed it since the page read it: lays what the user
 * changed over what the server holds by now. A failure has been told of, as with any call.
 */
export async function overLatest<Item extends object>(
  read: Promise<{ data?: Item | null }>,
  changes: Partial<Item>,
): Promise<Item> {
  const data = (await orIfRefused(read, null))?.data
  if (data) return { ...data, ...changes }
  showToast(tr('加载失败'))
  throw new Error('The record to be changed cannot be read')
}
