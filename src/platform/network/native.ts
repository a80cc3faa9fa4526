import { Network } from '@capacitor/network'

/** A web view's own `online` event misses most changes between Wi-Fi and the mobile network. */
export const watchNativeNetwork = (onRegained: () => void) =>
  Network.addListener('networkStatusChange', ({ connected }) => connected && onRegained())
