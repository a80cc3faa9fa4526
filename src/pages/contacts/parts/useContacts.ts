import { computed, ref, shallowRef } from 'vue'
import { getContactList } from '@/api/im/groups'
import { useLatest } from '@/composables/useLatest'
import { filterContacts, groupContacts } from '@/domain/im/contacts'
import type { ImContact } from '@/domain/im/people'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { onShow } from '@/platform/pages'
import { attempt } from '@/utils/attempt'
import { can } from '@/utils/permission'

/** The staff directory, read again whenever the page is shown. A failed read keeps the last one. */
export function useContacts() {
  const latest = useLatest()
  const contacts = shallowRef<ImContact[]>([])
  const keyword = ref('')
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const groupedContacts = computed(() => groupContacts(filterContacts(contacts.value, keyword.value)))

  async function loadContacts() {
    const isCurrent = latest.take()
    state.value = 'loading'
    const reply = await attempt(getContactList())
    if (!isCurrent()) return
    state.value = reply.ok ? 'ready' : 'failed'
    if (reply.ok) contacts.value = reply.value.rows.filter(Boolean)
    else {
      console.warn('[contacts] directory not loaded', reply.error)
      showToast(tr('加载失败'))
    }
  }

  onShow(() => can('contacts.view') && loadContacts())

  return {
    keyword,
    state,
    loadContacts,
    groupedContacts,
    hasContacts: computed(() => contacts.value.length > 0),
  }
}
