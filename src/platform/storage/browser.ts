export interface StorageBackend {
  load(): Promise<[key: string, text: string][]>
  write(key: string, text: string): Promise<void> | void
  remove(key: string): Promise<void> | void
  /** The text as it is stored now, by whichever tab. */
  peek?(key: string): string | null
  /** Tells, a moment later, of what another tab writes; null for a removal. */
  watch?(listener: (key: string, text: string | null) => void): void
}

export const browserBackend: StorageBackend = {
  load: async () => Object.entries<string>(localStorage),
  write: (key, text) => localStorage.setItem(key, text),
  remove: (key) => localStorage.removeItem(key),
  peek: (key) => localStorage.getItem(key),
  watch(listener) {
    window.addEventListener('storage', ({ key, newValue, storageArea }) => {
      if (key !== null && storageArea === localStorage) listener(key, newValue)
    })
  },
}
