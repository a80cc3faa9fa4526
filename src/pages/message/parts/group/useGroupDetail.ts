import { computed, shallowRef, watchEffect } from 'vue'
import { getConversation, getGroupTagOptions } from '@/api/im'
import { useLatest } from '@/composables/useLatest'
import { useLookup } from '@/composables/useLookup'
import {
  blankGroupDetail,
  formatGroupTagOption,
  groupDetailFields,
  type GroupDetail,
} from '@/domain/im/group/detail'
import { tr } from '@/locales'
import { usePage } from '@/platform/pages'
import { useImStore } from '@/store/modules/im'
import { attempt, tellFailure } from '@/utils/attempt'
import { orIfRefused } from '@/utils/request'

async function fetchTagOptions() {
  const { rows } = await getGroupTagOptions()
  return { rows: rows.flatMap((row) => formatGroupTagOption(row) ?? []) }
}

/** The group's name, settings and tag, as the server last confirmed them. */
export function useGroupDetail(chatId: string) {
  const im = useImStore()
  const page = usePage()
  const detailLoad = useLatest()
  /** Stands in while the store does not hold the conversation, as after a launch at this page. */
  const unlisted = shallowRef(blankGroupDetail(page.query.name ?? ''))
  const detail = computed<GroupDetail>(() => im.findConversation(chatId) ?? unlisted.value)
  const tagOptions = useLookup(fetchTagOptions, { enabled: false })

  watchEffect(() => detail.value.name && page.setTitle(detail.value.name))

  function patchDetail(fields: Partial<GroupDetail>) {
    // A read that is still on its way would undo this change.
    detailLoad.cancel()
    unlisted.value = { ...detail.value, ...fields }
    im.patchConversation(chatId, fields)
  }

  async function loadConversationDetail() {
    const isCurrent = detailLoad.take()
    const reply = await attempt(orIfRefused(getConversation(chatId), null))
    if (!isCurrent()) return
    if (!reply.ok) tellFailure(reply, tr('加载群聊信息失败'), 'network')
    else if (reply.value?.data) patchDetail(groupDetailFields(reply.value.data))
  }

  return { detail, tagOptions, patchDetail, loadConversationDetail }
}
