import { appConfig } from '@/config'
import { getInfo } from '@/api/loginApi'
import { tr } from '@/locales'
import { withLoading } from '@/platform/feedback'
import { buildRoute, type Query } from '@/platform/pages'
import { openExternal } from '@/platform/system'
import { tellFailure } from './attempt'
import { getToken, noteSession } from './auth'

/** Opens a record's hosted page, which makes its PDF, in the system browser. */
export async function openWebForm(folder: string, id: string, extraQuery?: Query) {
  const isSameSession = noteSession()
  // The page cannot renew the session, and reading a record may have outlasted the token. Any call renews it.
  const address = withLoading(tr('加载中'), getInfo).then(() => {
    const query = { id, token: getToken(), autoDownload: 1, ...extraQuery }
    return `${appConfig.webFormBaseUrl}/#${buildRoute(`/pages/form/${folder}/detail`, query)}`
  })
  try {
    await openExternal(address)
  } catch (error) {
    // Never logged: the system's error may quote the link, and the link carries the access token.
    tellFailure({ ok: false, error, isSameSession }, tr('打开浏览器失败'))
  }
}
