import { useUserStore } from '@/store'
import { tab } from '@/utils/tab'

export async function logOut(nextRoute: string) {
  try {
    await useUserStore().LogOut()
  } catch {
    // The user stays signed in; the request function has said why.
    return
  }
  await tab.reLaunch(nextRoute)
}
