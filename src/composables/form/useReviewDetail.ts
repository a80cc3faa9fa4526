import { computed, proxyRefs, ref, shallowRef, watch, type Ref } from 'vue'
import { onSeenAgain } from '@/composables/onSeenAgain'
import { useRecordLoad, type LoadState } from '@/composables/useRecordLoad'
import { formatDate } from '@/domain/dates'
import { FORM_KINDS, formAction, formRoute, type FormKind, type FormKindKey } from '@/domain/form/kinds'
import type { FormRecord, ReviewDecision } from '@/domain/form/record'
import { reviewActions } from '@/domain/form/review'
import { isSame } from '@/domain/sameContent'
import { cloneData, toNumber, toText, type Id } from '@/domain/values'
import { tr } from '@/locales'
import type { RouteUrl } from '@/pageTable'
import { showToast, withLoading } from '@/platform/feedback'
import { buildRoute, onLoad, onPullDownRefresh, usePage, type Query } from '@/platform/pages'
import { checkEdit, type Checked } from '@/utils/checked'
import { serverNow } from '@/utils/clock'
import { can } from '@/utils/permission'
import type { CallOptions } from '@/utils/request'
import { isRouteUrl } from '@/utils/tab'
import { openWebForm } from '@/utils/webForm'
import { onRecordEdited } from './recordEdited'
import { rememberReturnRoute } from './returnRoute'

export interface ReviewDetailOptions<Item> {
  /** Gives the form type, the rights, the edit page and the hosted page's folder. */
  kind: FormKindKey
  api: {
    get?: (id: Id, options?: CallOptions) => Promise<{ data?: Item | null }>
    reviewer?: (record: Checked<Item>) => Promise<unknown>
  }
  /** In place of `api.get` with the query's `id`. */
  load?: (query: Query, options?: CallOptions) => Promise<Item | null | undefined>
  onLoaded?: (record: Item) => void
  /** In place of the kind's save page with the record's id. */
  editUrl?: (record: Item) => RouteUrl
  /** The text of the mask over the page while a decision is sent. */
  decidingText?: () => string
  /** Leaves the page's address as the return route. */
  remembersRoute?: boolean
}

export interface ReviewDetail<Item> {
  readonly kind: FormKindKey
  readonly formType: number | undefined
  /** Null until a load has brought one; a failed refresh keeps the one held. */
  record: Item | null
  readonly state: LoadState
  /** Grows when a refresh brings another content than the one on screen. */
  readonly edition: number
  /** The record's status, or that of the decision on its way to the server. */
  readonly workingStatus: number
  readonly editUrl: RouteUrl | undefined
  reload: () => Promise<void>
  decide: (decision: ReviewDecision) => Promise<void>
  openWebForm: (extraQuery?: Query) => Promise<void>
}

/** A page that shows a filed record and takes the reviewer's decision. `vy-form-detail` draws its frame. */
export function useReviewDetail<Item extends FormRecord>(
  options: ReviewDetailOptions<Item>,
): ReviewDetail<Item> {
  const { kind, api, load, onLoaded, editUrl, decidingText = () => tr('加载中'), remembersRoute } = options
  const { type: formType, folder, idKey = 'id' }: Omit<FormKind, 'key'> = FORM_KINDS[kind]
  const { query, url, scrollToTop } = usePage()
  const record: Ref<Item | null> = ref(null)
  const pendingDecision = shallowRef<ReviewDecision | null>(null)

  async function fetchRecord(callOptions?: CallOptions) {
    if (load) return load(query, callOptions)
    return query.id && api.get ? (await api.get(query.id, callOptions)).data : null
  }

  const edition = ref(0)

  function show(loaded: Item, before?: Item) {
    if (!isSame(before, loaded)) edition.value++
    const shaped = cloneData(loaded)
    record.value = shaped
    onLoaded?.(shaped)
  }

  /** `filed` is the record as the server sent it. */
  const { record: filed, state, load: reload, readAgain } = useRecordLoad(fetchRecord, show)

  const mayDecide = () =>
    reviewActions(toNumber(record.value?.status)).decide && can(formAction(kind, 'reviewer'))

  /** The decision enters the record only once the server has taken it, so a refusal leaves no trace. */
  async function decide(decision: ReviewDecision) {
    const { reviewer } = api
    const opened = filed.value
    if (!record.value || !opened || !reviewer || pendingDecision.value) return
    const decided = { ...record.value, ...decision }
    pendingDecision.value = decision
    try {
      const send = (checked: Checked<Item>) => reviewer({ ...checked, ...decision })
      await withLoading(decidingText(), () => checkEdit(fetchRecord, { opened, restsOn: 'all' }, send))
      record.value = { ...decided, updateTime: formatDate(new Date(serverNow()), true) }
      filed.value = undefined
      showToast(tr('操作成功'), { mask: true })
      // Where the record's new status is.
      scrollToTop()
      // A refresh still on its way would bring back the record as it was before the decision.
      if (state.value === 'loading') void reload()
    } catch (error) {
      console.warn('[review] sending the decision failed', error)
      // Shows what has moved, or that only the reply was lost.
      void reload()
    } finally {
      pendingDecision.value = null
    }
  }

  onLoad(() => {
    if (remembersRoute && isRouteUrl(url)) rememberReturnRoute({ type: 'redirectTo', url })
    void reload()
  })
  onPullDownRefresh(reload)
  onRecordEdited(() => record.value?.id, reload)
  onSeenAgain((mayShow) => readAgain(mayShow, mayDecide() ? 'all' : []))
  watch(state, (outcome) => {
    if (outcome === 'empty') record.value = null
  })

  return proxyRefs({
    kind,
    formType,
    record,
    state,
    edition,
    workingStatus: computed(() => toNumber(pendingDecision.value?.status ?? record.value?.status)),
    editUrl: computed(() => {
      if (!record.value) return undefined
      return editUrl?.(record.value) ?? buildRoute(formRoute(kind), { [idKey]: toText(record.value.id) })
    }),
    reload,
    decide,
    async openWebForm(extraQuery?: Query) {
      if (record.value) await openWebForm(folder, toText(record.value.id), extraQuery)
    },
  })
}
