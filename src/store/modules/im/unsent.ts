import { DAY_MS } from '@/domain/dates'
import type { ImMessage } from '@/domain/im/message'
import { toArray, type Id } from '@/domain/values'
import { baseName, copyFile, DOCUMENTS, isLocalFile, removeFile, removeFolder } from '@/platform/files'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/modules/user'
import { userHooks } from '@/store/modules/user/hooks'
import { noteSession } from '@/utils/auth'
import type { ImState } from './state'

interface Entry {
  conversationId: Id
  message: ImMessage
  /** When it failed. */
  since?: number
}

/** As long as a draft. */
const LIFETIME_MS = DAY_MS

const keyOf = (userId: Id) => `im_unsent_files_v1_${userId}`
const folderOf = (userId: Id) => `${DOCUMENTS}im_unsent/${userId}`
const read = (userId: Id) => toArray<Entry>(storage.get(keyOf(userId)))

/** The user's messages that neither the server nor the send queue has. They outlast a restart, with their files. */
export function createUnsent(state: ImState) {
  const user = useUserStore()
  /** One after the other: a message may be sent while its file is still being copied. */
  let work: Promise<unknown> = Promise.resolve()
  let isTakenUp = () => false

  function enqueue(step: () => Promise<unknown>) {
    work = work.then(step).catch((error: unknown) => console.warn('[im] unsent file', error))
  }

  async function drop(userId: Id, isGone: (one: Entry) => boolean) {
    const all = read(userId)
    const gone = all.filter(isGone)
    if (gone.length === 0) return
    storage.set(
      keyOf(userId),
      all.filter((one) => !gone.includes(one)),
    )
    const paths = gone.flatMap(({ message }) => [message.localPath, message.localPosterPath])
    for (const path of paths) if (path) await removeFile(path)
  }

  userHooks.loggedOut.on((userId) =>
    enqueue(async () => {
      storage.remove(keyOf(userId))
      await removeFolder(folderOf(userId))
    }),
  )

  /** Once: a later try that fails too leaves the first copy. */
  async function keep(userId: Id, { conversationId, message }: Entry) {
    if (read(userId).some((one) => one.message.clientMsgId === message.clientMsgId)) return
    async function copy(path?: string) {
      // The poster of a video that has been uploaded is a web address.
      if (!path || !isLocalFile(path)) return undefined
      const kept = `${folderOf(userId)}/${baseName(path)}`
      await copyFile(path, kept)
      return kept
    }
    const localPath = await copy(message.localPath)
    const localPosterPath = await copy(message.localPosterPath)
    const kept = { ...message, localPath, localPosterPath, localThumbPath: localPosterPath }
    storage.set(keyOf(userId), [...read(userId), { conversationId, message: kept, since: Date.now() }])
  }

  return {
    /** Offers the retry of those that are lost. One that has been sent stays so, should the server refuse its repeat. */
    fail(conversationId: Id, isLost: (message: ImMessage) => boolean) {
      const { userId } = user
      for (const sending of state.getConversationMessages(conversationId)) {
        if (sending.status !== 'sending' || !isLost(sending)) continue
        const message = { ...sending, status: 'failed' } as const
        state.patchMessage(conversationId, message.id, message)
        enqueue(() => keep(userId, { conversationId, message }))
      }
    },

    forget(clientMsgId: string) {
      const { userId } = user
      enqueue(() => drop(userId, ({ message }) => message.clientMsgId === clientMsgId))
    },

    /** Once for each sign-in: what is on screen by then keeps its file, however long the app stays open. */
    takeUp(): Entry[] {
      if (isTakenUp()) return []
      isTakenUp = noteSession()
      const { userId } = user
      const isOver = ({ since, message }: Entry) =>
        (since ?? message.sendTimeMs ?? 0) < Date.now() - LIFETIME_MS
      enqueue(() => drop(userId, isOver))
      return read(userId).filter((one) => !isOver(one))
    },
  }
}

export type Unsent = ReturnType<typeof createUnsent>
