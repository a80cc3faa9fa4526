import { mergeStep, type Step } from '@/domain/merge'
import { cloneData } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { attempt } from './attempt'
import { noteSession } from './auth'
import { pause } from './pause'
import { isUnanswered } from './request'

declare const checked: unique symbol

/** A record that may be stored: it takes back nothing that somebody else has changed. Only `checkEdit` gives one. */
export type Checked<Item> = Item & { readonly [checked]: true }

/** Longer than a second, since a server's time may be told in seconds. */
const READ_AGAIN_MS = 1100

/** What was sent over a record and got no answer, by the object that the record was opened as. */
const unanswered = new WeakMap<object, object[]>()

/**
 * Reads the record again, lays the user's step over it and sends that. Rejects when something has moved that he changed
 * too or on which the step rests, or when nobody can tell; he has then been told.
 */
export async function checkEdit<Item extends object, Reply>(
  read: () => Promise<Item | null | undefined>,
  step: Step<Item>,
  send: (record: Checked<Item>) => Promise<Reply>,
): Promise<Reply> {
  const { opened, mine, restsOn } = step
  const isSameSession = noteSession()
  const tries = (unanswered.get(opened) ?? []) as Item[]

  function refuse(text: string): never {
    const told = tries.length > 0 ? tr('本次未提交，但上次的操作可能已成功，请先核对最新内容') : text
    if (isSameSession()) showToast(told, { mask: true, duration: 3000 })
    throw told
  }

  async function readNow() {
    const { value } = await attempt(read())
    return value ?? refuse(tr('无法确认记录的状态，未提交，请稍后重试'))
  }

  const now = await readNow()
  let merged = mergeStep(step, now, { tries })
  if (merged.moved.length > 0 && restsOn === 'all') {
    // Tells what the server moves all the time, such as a counter, from somebody's edit.
    await pause(READ_AGAIN_MS)
    merged = mergeStep(step, await readNow(), { tries, justBefore: now })
  }
  if (merged.moved.length > 0) refuse(tr('记录已有变化，未提交。请核对最新内容后再操作'))

  const sent = cloneData({ ...opened, ...mine })
  const reply = await attempt(send(merged.record as Checked<Item>))
  if (reply.ok) unanswered.delete(opened)
  // What the server itself has refused is not stored.
  else if (isUnanswered(reply.error)) unanswered.set(opened, [...tries, sent])
  if (!reply.ok) throw reply.error
  return reply.value
}
