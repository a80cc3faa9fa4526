import { shallowRef } from 'vue'
import { getCarNumberTree } from '@/api/order'
import type { CarTreeRow } from '@/domain/lookups'
import { attempt } from '@/utils/attempt'

/** The plates to search among. Whoever asks while a load runs waits for that one; a failure empties the list. */
export function usePlates() {
  const plates = shallowRef<CarTreeRow[]>([])
  let running: Promise<boolean> | undefined

  async function load() {
    const reply = await attempt(getCarNumberTree())
    plates.value = reply.value?.rows ?? []
    running = undefined
    return reply.ok
  }

  return { plates, loadPlates: () => (running ??= load()) }
}
