export interface StorageBackend {
  load(): Promise<[key: string, text: string][]>
  write(key: string, text: string): Promise<void> | void
  remove(key: string): Promise<void> | void
}

export const browserBackend: StorageBackend = {
  load: async () => Object.entries<string>(localStorage),
  write: (key, text) => localStorage.setItem(key, text),
  remove: (key) => localStorage.removeItem(key),
}
