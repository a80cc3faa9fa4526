import { inject, provide, type InjectionKey } from 'vue'

/** State that a page creates once and its sections find again: `[provideX, useX]`. */
export function defineContext<Args extends unknown[], Context>(
  name: string,
  create: (...args: Args) => Context,
) {
  const key: InjectionKey<Context> = Symbol(name)

  function provideContext(...args: Args): Context {
    const context = create(...args)
    provide(key, context)
    return context
  }

  function useContext(): Context {
    const context = inject(key)
    if (!context) throw new Error(`This section belongs in a ${name} page`)
    return context
  }

  return [provideContext, useContext] as const
}
