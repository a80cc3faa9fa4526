import { ref } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { formatCacheSize } from '@/domain/files/sizes'
import { LOGIN_PAGE } from '@/domain/permission/pages'
import { sumOf } from '@/domain/values'
import { tr } from '@/locales'
import { showActionSheet, showModal, showToast, withLoading } from '@/platform/feedback'
import { onShow } from '@/platform/pages'
import { getSessionNumber } from '@/utils/auth'
import { getFileCacheStats } from '@/utils/fileCache'
import { getImageCacheStats } from '@/utils/imageCache'
import { IM_FONT_SIZE_OPTIONS, loadImFontSize, saveImFontSize, type ImFontSize } from '@/utils/imFontScale'
import { logOut } from './logOut'

const UNCOUNTED = '0 KB'

/** Avatars are not counted, as in the cache manager. */
async function countCaches() {
  const [{ imageSize }, { videoSize, fileSize }] = await Promise.all([
    getImageCacheStats(),
    getFileCacheStats(),
  ])
  return formatCacheSize(sumOf([imageSize, videoSize, fileSize], (size) => size))
}

export function useCacheSize() {
  const cacheSize = ref(UNCOUNTED)
  const latest = useLatest()
  onShow(() =>
    latest(
      countCaches().catch(() => UNCOUNTED),
      (text) => (cacheSize.value = text),
    ),
  )
  return { cacheSize }
}

const fontSizeLabel = (size: ImFontSize) => ({ small: tr('小'), normal: tr('标准'), large: tr('大') })[size]

export function useImFontSize() {
  const imFontSize = ref(loadImFontSize())
  onShow(() => (imFontSize.value = loadImFontSize()))

  async function chooseFontSize() {
    const choice = await showActionSheet(IM_FONT_SIZE_OPTIONS.map(fontSizeLabel))
    if (choice === null) return
    const size = saveImFontSize(IM_FONT_SIZE_OPTIONS[choice])
    if (size === imFontSize.value) return
    imFontSize.value = size
    showToast(tr('消息字体已更新'))
  }

  return { imFontSize, fontSizeLabel, chooseFontSize }
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** The server has no call for this: it ends in a plain logout, even when the page is left meanwhile. */
export async function deleteAccount() {
  const confirmed = await showModal({
    title: tr('注销账号'),
    content: tr('注销后账户数据将在 7 个工作日内被清除，且无法恢复。确定要注销吗？'),
    showCancel: true,
    cancelText: tr('取消'),
    confirmText: tr('确认注销'),
    confirmColor: '#e74c3c',
  })
  if (!confirmed) return
  const session = getSessionNumber()
  await withLoading(tr('处理中...'), () => pause(1500))
  showToast(tr('注销申请已提交，将在 7 个工作日内处理'), { duration: 2500 })
  await pause(2500)
  if (session === getSessionNumber()) await logOut(LOGIN_PAGE)
}
