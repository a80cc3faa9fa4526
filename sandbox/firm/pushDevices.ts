/*
 * Keeps which push token belongs to which signed-in user of a tenant. Both routes go through
 * forget, which removes the rows that a test matches; binding then stores one new row, while
 * unbinding stops there.
 */
import { SIGNED_IN, type Api, type Call } from '../core/api.ts'
import { defineCollection } from '../core/collection.ts'
import { ok, refuse } from '../core/reply.ts'

interface PushDevice {
  id: number
  userId: number
  pushToken: string
}

const pushDevices = defineCollection<PushDevice>('pushDevices')

function forget({ tenant }: Call, matches: (device: PushDevice) => boolean) {
  for (const { id } of pushDevices(tenant).rows.filter(matches)) pushDevices(tenant).remove(id)
}

export function pushDeviceRoutes(api: Api) {
  // A user has one device and a device one user.
  api.post('/app/push/bind-device', SIGNED_IN, (call) => {
    const { tenant, user, body } = call
    const { pushToken, pushChannel } = body
    if (typeof pushToken !== 'string' || !pushToken) refuse('推送标识不能为空')
    if (pushChannel !== 'fcm' && pushChannel !== 'unipush') refuse('推送通道不正确')
    // Clears the user's former token as well as another user's hold on this one. It has to run
    // before the insert, since the new row would match too.
    forget(call, (device) => device.userId === user.id || device.pushToken === pushToken)
    pushDevices(tenant).insert({ ...body, userId: user.id, pushToken })
    return ok(true)
  })

  api.post('/app/push/unbind-device', SIGNED_IN, (call) => {
    forget(call, ({ userId }) => userId === call.user.id)
    return ok(true)
  })
}
