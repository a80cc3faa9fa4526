import { appConfig } from '@/config'
import { toApplicationBody, type DriverApplication, type DriverForm } from '@/domain/user/driverApplication'
import { isRecord, toRecord, toText } from '@/domain/values'
import { httpRequest } from '@/platform/http'
import { getTenantHeadersWithDefault } from '@/utils/auth'
import { toQueryString } from '@/utils/request'

/** An applicant has no session, so these calls go past the request function. They reject only without a reply. */
async function call(method: string, path: string, data?: object) {
  const headers = getTenantHeadersWithDefault(appConfig.defaultTenantId)
  const reply = await httpRequest({ url: appConfig.baseUrl + path, method, headers, data })
  const body = toRecord(reply.data)
  const isAccepted = body.code === 0 || body.code === 200
  return { isAccepted, isAnswered: 'code' in body, msg: toText(body.msg), data: body.data }
}

export const applyAsDriver = (form: DriverForm) => call('POST', '/api/driver/apply', toApplicationBody(form))

/** Null when the server knows of none. */
export async function getDriverApplication(phone: string): Promise<DriverApplication | null> {
  const { isAnswered, isAccepted, data } = await call(
    'GET',
    '/api/driver/apply/status' + toQueryString({ phone }),
  )
  // A gateway's or a hotspot's page says nothing of the application.
  if (!isAnswered) throw new Error('The status lookup was not answered')
  if (!isAccepted || !isRecord(data)) return null
  return isRecord(data.data) ? data.data : data
}
