import mitt from 'mitt'

/**
 * The app's events and their payloads. The module that owns an event declares it:
 * `declare module '@/platform/bus' { interface AppEvents { updateItem: UpdateItem } }`.
 */
export interface AppEvents {
  LOGIN_SUCCESS: undefined
}

export const bus = mitt<{ [Name in keyof AppEvents]: AppEvents[Name] }>()
