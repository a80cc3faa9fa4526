import { shallowReactive } from 'vue'
import { attempt } from '@/utils/attempt'
import { useLatest } from '@/utils/latest'

export type OptionCalls = Record<string, () => Promise<object[]>>

export type OptionLists<Calls extends OptionCalls> = {
  [Name in keyof Calls]: Awaited<ReturnType<Calls[Name]>>
}

/** Option lists by name, asked for together. One whose call fails is empty; with `allOrNone`, they all are. */
export function useErpOptions<Calls extends OptionCalls>(calls: Calls, { allOrNone = false } = {}) {
  const byName = (lists: (object[] | undefined)[]) =>
    Object.fromEntries(Object.keys(calls).map((name, index) => [name, lists[index] ?? []]))
  const options = shallowReactive(byName([])) as OptionLists<Calls>
  const latest = useLatest()

  const loadOptions = () =>
    latest.run(Promise.all(Object.values(calls).map((call) => attempt(call()))), (replies) => {
      const isDropped = allOrNone && replies.some(({ ok }) => !ok)
      Object.assign(options, byName(isDropped ? [] : replies.map(({ value }) => value)))
    })

  return { options, loadOptions }
}
