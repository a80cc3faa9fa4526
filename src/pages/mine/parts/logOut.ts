import type { RouteUrl } from '@/pageTable'
import { useUserStore } from '@/store'
import { attempt } from '@/utils/attempt'
import { tab } from '@/utils/tab'

export async function logOut(nextRoute: RouteUrl) {
  const signedOut = await attempt(useUserStore().LogOut())
  if (signedOut.ok) await tab.reLaunch(nextRoute)
}
