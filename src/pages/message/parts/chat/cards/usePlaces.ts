import { toPlacePayload } from '@/domain/im/chat/places'
import { buildRoute } from '@/platform/pages'
import { platformName } from '@/platform/runtime'
import { useImStore } from '@/store/modules/im'
import { useUserStore } from '@/store/modules/user'
import { guard } from '@/utils/permission'
import { tab } from '@/utils/tab'
import type { Chat } from '../context'

const SHARE_PAGE =
  platformName === 'ios' ? '/pages/message/shareLocationGoogle' : '/pages/message/shareLocation'

export function usePlaces({ conversation, composer, scroll }: Chat) {
  const im = useImStore()
  const user = useUserStore()
  const conversationId = conversation.chatId

  async function sendLocation() {
    if (!guard('message.location')) return
    const place = await tab.openForResult('/pages/common/chooseLocation')
    if (!place) return
    composer.closeAccessoryPanels()
    await im.sendLocationMessage({ conversationId, location: toPlacePayload(place) })
    scroll.scrollToSentMessageAfterSend()
  }

  /** Starting a share and joining one are the same: the server keeps one room for each conversation. */
  function goShareLocation() {
    if (!guard('message.location')) return
    composer.closeAccessoryPanels()
    const { userId, nick, name, avatar } = user
    void tab.navigateTo(buildRoute(SHARE_PAGE, { conversationId, userId, nickName: nick || name, avatar }))
  }

  return { sendLocation, goShareLocation, joinLocationShare: goShareLocation }
}
