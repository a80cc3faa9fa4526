import { computed, ref, shallowRef } from 'vue'
import { useAppEvent } from '@/composables/useAppEvent'
import { useLatest } from '@/composables/useLatest'
import { normalizeErpId } from '@/domain/erp/erpId'
import type { Identified } from '@/domain/erp/records'
import { showToast } from '@/platform/feedback'
import { onShow, usePage } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { guardErpAccess } from '@/utils/permission/erp'
import { permissionTo, type ErpResource } from '../resource'

export interface DetailOptions {
  /** Off: a page that has never loaded does not try again when it is shown again. */
  retriesOnShow?: boolean
}

/** The record of the route's id, loaded again at each later show. It is empty until it arrives and after a failure. */
export function useErpDetail<Item extends Identified>(
  resource: ErpResource<Item>,
  { retriesOnShow = true }: DetailOptions = {},
) {
  const pageAuthorized = guardErpAccess(permissionTo(resource, 'Query'), resource.deniedText)
  const { query, isVisible } = usePage()
  const id = pageAuthorized ? normalizeErpId(query.id) : null
  const detail = shallowRef<Partial<Item>>({})
  const isOpening = ref(false)
  const loadFailed = computed(() => !isOpening.value && !detail.value.id)
  const latest = useLatest()
  let detailLoaded = false
  let wasShown = false

  async function fetchDetail() {
    if (!id) return showToast(resource.invalidIdText)
    isOpening.value = !detail.value.id
    const isCurrent = latest.take()
    const reply = await attempt(resource.api.get(id))
    if (!isCurrent()) return
    detail.value = reply.value ?? {}
    detailLoaded ||= reply.ok
    isOpening.value = false
  }

  if (pageAuthorized) void fetchDetail()
  onShow(() => {
    if (wasShown && id && (detailLoaded || retriesOnShow)) void fetchDetail()
    wasShown = true
  })
  // An edit may be answered only when the user is back here.
  useAppEvent('updateItem', (event) => {
    if (event.kind === resource.api.root && event.id == null && id && isVisible.value) void fetchDetail()
  })

  return { pageAuthorized, id, detail, isOpening, loadFailed, fetchDetail }
}
