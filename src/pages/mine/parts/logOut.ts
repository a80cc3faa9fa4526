import { useUserStore } from '@/store'
import { attempt } from '@/utils/attempt'
import { tab } from '@/utils/tab'

export async function logOut(nextRoute: string) {
  const signedOut = await attempt(useUserStore().LogOut())
  if (signedOut.ok) await tab.reLaunch(nextRoute)
}
