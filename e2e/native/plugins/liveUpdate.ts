/*
 * Plays the updater of the app's web bundle without swapping any code. The app downloads a bundle,
 * names it as the next one, reloads, and then reports that it is ready; a test follows this in the
 * returned state.
 */
import { Rejection, type Bridge } from '../bridge.ts'
import { send } from './network.ts'

type Bundle = { bundleId: string }

/** Every bundle holds the same build; `running` tells from which address the present one came. */
export function fakeLiveUpdate(bridge: Bridge) {
  const addresses = new Map<string, string>()
  const state = { running: '', isConfirmed: false }
  let next = ''

  bridge.register('LiveUpdate', {
    async downloadBundle({ bundleId, url }: Bundle & { url: string }) {
      if (addresses.has(bundleId)) throw new Rejection('bundle already exists.')
      const { status, body } = await send(bridge, { url })
      if (status !== 200) throw new Rejection('Bundle could not be downloaded.')
      const progress = { bundleId, progress: 1, downloadedBytes: body.length, totalBytes: body.length }
      // Progress comes once, already complete, and before the bundle counts as downloaded.
      await bridge.notify('LiveUpdate.downloadBundleProgress', progress)
      addresses.set(bundleId, url)
    },
    setNextBundle({ bundleId }: Bundle) {
      if (!addresses.has(bundleId)) throw new Rejection('bundle not found.')
      next = bundleId
    },
    async reload() {
      // Changed in place, since the test holds this same object. The confirmation is withdrawn
      // until the reloaded page calls `ready`.
      Object.assign(state, { running: addresses.get(next), isConfirmed: false })
      await bridge.page.goto('/')
    },
    ready() {
      state.isConfirmed = true
      return { previousBundleId: null, currentBundleId: next || null, rollback: false }
    },
  })
  return state
}
