import { buildRoute } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { tab } from '@/utils/tab'

const PHONE_KEY = 'driver_apply_phone'

/** The number of the last accepted application, by which its status is looked up. */
export const applicantPhone = {
  get: () => storage.getText(PHONE_KEY),
  set: (phone: string) => storage.set(PHONE_KEY, phone),
  forget: () => storage.remove(PHONE_KEY),
}

export const showStatus = (phone: string) => tab.redirectTo(buildRoute('/pages/driver/status', { phone }))
