/*
 * Follows the text of a group message as it is edited and keeps three things in step: the text,
 * the mentions already selected, and the drafts ticked in the picker. Each edit goes through
 * `applyMentionRules`, which drops mentions the text no longer holds and opens or closes the
 * picker. Ticked candidates stay drafts until `confirmMentionSelection` moves them into `selected`
 * and writes their names into the text. `text` and `selected` belong to the caller and are changed
 * in place.
 */
import { computed, onScopeDispose, reactive, ref, shallowRef, type Ref } from 'vue'
import {
  addMentions,
  extractMentionQuery,
  filterMentionCandidates,
  getActiveMentions,
  getMentionCandidates,
  includesUser,
  replaceTrailingMention,
  resolveDeletedMention,
  toggleMention,
  type Mention,
  type MentionCandidate,
} from '@/domain/im/chat/mentions'
import { useUserStore } from '@/store/modules/user'
import type { Conversation } from '../useConversation'

/** Lets a fast typist get the first letters of the name in before the sheet takes the keyboard away. */
const OPEN_AFTER_MS = 140

/** Whom the text being written mentions, and the sheet that a typed "@" opens. */
export function useMentionPicker(conversation: Conversation, text: Ref<string>, selected: Ref<Mention[]>) {
  const user = useUserStore()
  const showMentionPicker = ref(false)
  const mentionKeyword = ref('')
  const mentionDraftSelections = shallowRef<Mention[]>([])
  // Keeps its value after the timer has fired; only `closeMentionPicker` clears it, and until then
  // no second opening can be scheduled.
  let openTimer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(openTimer))

  const mentionCandidates = computed(() => {
    const { conversationMembers, groupManagePermission } = conversation
    return getMentionCandidates(
      conversationMembers,
      user.userId,
      groupManagePermission.isSystemAdmin === true,
    )
  })

  function requestMentionPickerOpen() {
    if (showMentionPicker.value || openTimer) return
    // Not awaited: the candidates are computed from the members, so the sheet fills in when they
    // come.
    if (conversation.conversationMembers.length === 0) void conversation.loadConversationMembers()
    openTimer = setTimeout(() => (showMentionPicker.value = true), OPEN_AFTER_MS)
  }

  function closeMentionPicker() {
    clearTimeout(openTimer)
    openTimer = undefined
    showMentionPicker.value = false
    mentionKeyword.value = ''
    // A new empty array would count as a change to a shallow ref, and this runs on every edit
    // without a query.
    if (mentionDraftSelections.value.length > 0) mentionDraftSelections.value = []
  }

  /** After each finished edit; `before` is the text as the last one left it. */
  function applyMentionRules(before: string) {
    if (!conversation.isGroup) return
    const deleted = resolveDeletedMention(before, text.value, selected.value)
    // The text has to be set first, since the next line works out the active mentions from it.
    if (deleted) text.value = deleted.text
    selected.value = getActiveMentions(text.value, selected.value).filter((one) => one !== deleted?.mention)

    // A deletion ends the query, so removing a mention closes the picker instead of searching for
    // what is left of the name.
    const query = deleted ? undefined : extractMentionQuery(text.value)
    if (query === undefined) return closeMentionPicker()
    mentionKeyword.value = query
    requestMentionPickerOpen()
  }

  function confirmMentionSelection() {
    // Read before closing, which empties the drafts.
    const drafts = mentionDraftSelections.value
    closeMentionPicker()
    if (drafts.length === 0) return
    selected.value = addMentions(selected.value, drafts)
    text.value = replaceTrailingMention(
      text.value,
      drafts.map(({ userName }) => userName),
    )
  }

  return reactive({
    showMentionPicker,
    mentionKeyword,
    mentionDraftSelections,
    filteredMentionCandidates: computed(() =>
      filterMentionCandidates(mentionCandidates.value, mentionKeyword.value),
    ),
    applyMentionRules,
    closeMentionPicker,
    confirmMentionSelection,
    isMentionDraftSelected: ({ userId }: MentionCandidate) =>
      includesUser(mentionDraftSelections.value, userId),
    toggleMentionSelection(candidate: MentionCandidate) {
      mentionDraftSelections.value = toggleMention(mentionDraftSelections.value, candidate)
    },
    getActiveMentions: () => getActiveMentions(text.value, selected.value),
    clearMentions() {
      selected.value = []
      closeMentionPicker()
    },
  })
}
