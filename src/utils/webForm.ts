import { appConfig } from '@/config'
import { getInfo } from '@/api/loginApi'
import { tr } from '@/locales'
import { showToast, withLoading } from '@/platform/feedback'
import { buildRoute, type Query } from '@/platform/pages'
import { openExternal } from '@/platform/system'
import { attempt, tellFailure } from './attempt'
import { getToken } from './auth'

/** Opens a record's hosted page, which makes its PDF, in the system browser. */
export async function openWebForm(folder: string, id: string, extraQuery?: Query) {
  // The page cannot renew the session, and reading a record may have outlasted the token. Any call renews it.
  const session = await withLoading(tr('加载中'), () => attempt(getInfo()))
  if (!session.ok) return tellFailure(session, tr('打开浏览器失败'))
  const query = { id, token: getToken(), autoDownload: 1, ...extraQuery }
  try {
    await openExternal(`${appConfig.webFormBaseUrl}/#${buildRoute(`/pages/form/${folder}/detail`, query)}`)
  } catch {
    // The system's error may quote the link, and the link carries the access token.
    console.warn('打开浏览器失败')
    showToast(tr('打开浏览器失败'), { mask: true })
  }
}
