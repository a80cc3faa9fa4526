import { useLookup, type Lookup } from '../useLookup'

export type OptionCalls = Record<string, () => Promise<object[]>>

export type OptionLists<Calls extends OptionCalls> = {
  [Name in keyof Calls]: Lookup<Awaited<ReturnType<Calls[Name]>>[number]>
}

/** Option lists by name, asked for together. Each is a lookup, so a picker can ask again for one that failed. */
export function useErpOptions<Calls extends OptionCalls>(calls: Calls) {
  const lookups = Object.entries(calls).map(
    ([name, call]) => [name, useLookup(async () => ({ rows: await call() }), { enabled: false })] as const,
  )

  return {
    options: Object.fromEntries(lookups) as OptionLists<Calls>,
    loadOptions: () => Promise.all(lookups.map(([, lookup]) => lookup.retry())),
  }
}
