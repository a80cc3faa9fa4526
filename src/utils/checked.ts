import { differences, mergeEdit, type Edit } from '@/domain/merge'
import { cloneData } from '@/domain/values'
import { tr } from '@/locales'
import { showToast } from '@/platform/feedback'
import { attempt } from './attempt'
import { noteSession } from './auth'
import { pause } from './pause'

declare const checked: unique symbol

/** A record that may be stored: it takes back nothing that somebody else has changed. Only `checkEdit` gives one. */
export type Checked<Item> = Item & { readonly [checked]: true }

interface Step<Item> extends Pick<Edit<Item>, 'opened' | 'restsOn'> {
  /** What would be sent if the user changed nothing, where that is not `opened` itself. */
  unchanged?: Item
  /** What the user sends. Left out where he changes nothing, but decides on the record or deletes it. */
  mine?: Item
}

/** Longer than a second, since a server's time may be told in seconds. */
const READ_AGAIN_MS = 1100

/** What has been sent over a record, by the object that it was opened as: the reply may be all that was lost. */
const tries = new WeakMap<object, object[]>()

/**
 * Reads the record again and lays the user's step over it. Rejects when something has moved that he changed too or on
 * which the step rests, or when nobody can tell; he has then been told.
 */
export async function checkEdit<Item extends object>(
  read: () => Promise<Item | null | undefined>,
  { opened, unchanged = opened, mine = unchanged, restsOn }: Step<Item>,
): Promise<Checked<Item>> {
  const isSameSession = noteSession()
  function refuse(text: string): never {
    if (isSameSession()) showToast(text, { mask: true, duration: 3000 })
    throw text
  }

  const sent = (tries.get(opened) ?? [unchanged]) as Item[]
  const edit = { opened, sent, mine, restsOn }
  const { value: now } = await attempt(read())
  if (!now) return refuse(tr('无法确认记录的状态，未提交，请稍后重试'))
  let merged = mergeEdit(edit, now)
  if (merged.moved.length > 0) {
    // A value that moves once more within a moment is nobody's edit but the server's own, such as a counter.
    await pause(READ_AGAIN_MS)
    const { value: later } = await attempt(read())
    merged = mergeEdit({ ...edit, live: later ? differences(now, later) : [] }, now)
  }
  if (merged.moved.length > 0) return refuse(tr('记录已有变化，未提交。请核对最新内容后再操作'))
  tries.set(opened, [...sent, cloneData(mine)])
  return merged.record as Checked<Item>
}
