import { buildRoute, redirectTo } from '@/platform/pages'
import { storage } from '@/platform/storage'

const PHONE_KEY = 'driver_apply_phone'

/** The number of the last accepted application, by which its status is looked up. */
export const applicantPhone = {
  get: () => storage.getText(PHONE_KEY),
  set: (phone: string) => storage.set(PHONE_KEY, phone),
  forget: () => storage.remove(PHONE_KEY),
}

export const showStatus = (phone: string) => redirectTo(buildRoute('/pages/driver/status', { phone }))
