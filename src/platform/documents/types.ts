export interface ChosenDocument {
  /** A local path that `readFile` takes. */
  path: string
  name: string
  size: number
  /** The MIME type; empty when the system names none. */
  type: string
}

export interface DocumentDesk {
  /** Nothing when the user backs out. An empty `types` offers every file. */
  choose(types: string[]): Promise<ChosenDocument | undefined>
  /** A browser saves it under the `name`, if there is one. */
  view(path: string, name?: string): Promise<void>
  openAs(path: string, contentType: string): Promise<void>
  share(path: string): Promise<void>
}
