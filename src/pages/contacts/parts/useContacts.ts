import { computed, ref } from 'vue'
import { getContactList } from '@/api/im/groups'
import { useLookup } from '@/composables/useLookup'
import { filterContacts, groupContacts } from '@/domain/im/contacts'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { onShow } from '@/platform/pages'
import { can } from '@/utils/permission'

/** The staff directory, read again whenever the page is shown. */
export function useContacts() {
  const keyword = ref('')
  const contacts = useLookup(getContactList, {
    enabled: false,
    onFailure: () => showToast(tr('加载失败')),
  })
  contacts.state = 'loading'
  onShow(() => can('contacts.view') && contacts.retry())

  const groupedContacts = computed(() =>
    groupContacts(filterContacts(contacts.rows.filter(Boolean), keyword.value)),
  )
  return { keyword, contacts, groupedContacts }
}
