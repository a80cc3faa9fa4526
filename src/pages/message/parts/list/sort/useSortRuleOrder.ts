import { computed, shallowRef } from 'vue'
import { normalizeSortRuleOrder, type SortRuleKey } from '@/domain/im/list/sorting'
import { isRecord } from '@/domain/values'
import { storage } from '@/platform/storage'
import { userKey } from './userKey'

/** The user's order of the sort rules; setting it stores it. */
export function useSortRuleOrder() {
  const key = userKey('b_message_sort_rule_order_v1_')
  const stored = storage.get(key)
  const order = shallowRef(normalizeSortRuleOrder(isRecord(stored) ? stored.ruleOrder : stored))

  return computed({
    get: () => order.value,
    set(ruleOrder: SortRuleKey[]) {
      order.value = ruleOrder
      storage.set(key, { ruleOrder })
    },
  })
}
