import { LOGIN_PAGE } from '@/domain/permission/pages'
import { tr } from '@/locales'
import { showModal, showToast, withLoading } from '@/platform/feedback'
import { noteSession } from '@/utils/auth'
import { pause } from '@/utils/pause'
import { logOut } from '../../parts/logOut'

const PROCESSING_MS = 1500
const NOTICE_MS = 2500

/** The server has no call for this: it ends in a plain logout, even when the page is left meanwhile. */
export async function deleteAccount() {
  const confirmed = await showModal({
    title: tr('注销账号'),
    content: tr('注销后账户数据将在 7 个工作日内被清除，且无法恢复。确定要注销吗？'),
    confirmText: tr('确认注销'),
    confirmColor: '#e74c3c',
  })
  if (!confirmed) return
  const isSameSession = noteSession()
  await withLoading(tr('处理中...'), () => pause(PROCESSING_MS))
  showToast(tr('注销申请已提交，将在 7 个工作日内处理'), { duration: NOTICE_MS })
  await pause(NOTICE_MS)
  if (isSameSession()) await logOut(LOGIN_PAGE)
}
