import { useAppEvent } from '@/composables/useAppEvent'
import { toText, type MaybeId } from '@/domain/values'
import { bus } from '@/platform/bus'

declare module '@/platform/bus' {
  interface AppEvents {
    recordEdited: string
  }
}

export const announceEdit = (id: MaybeId) => bus.emit('recordEdited', toText(id))

/** A detail page stays alive under the edit page that it opened, still holding the record as it was. */
export function onRecordEdited(heldId: () => MaybeId, act: () => unknown) {
  useAppEvent('recordEdited', (id) => {
    if (id === toText(heldId())) act()
  })
}
