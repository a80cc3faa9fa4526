export interface FileEntry {
  path: string
  name: string
  size: number
  modifiedAt: number
}

/** An address that an element can load, good until it is released. */
export interface FileUrl {
  url: string
  release(): void
}

/** Takes normalised paths. */
export interface FileStore {
  read(path: string): Promise<Blob>
  /** The first `length` bytes, however long the file is. */
  readStart(path: string, length: number): Promise<Blob>
  write(path: string, content: Blob): Promise<void>
  copy(from: string, to: string): Promise<void>
  stat(path: string): Promise<FileEntry | undefined>
  list(folder: string): Promise<FileEntry[]>
  remove(path: string): Promise<void>
  makeFolder(folder: string): Promise<void>
  removeFolder(folder: string): Promise<void>
  openUrl(path: string): Promise<FileUrl>
  devicePath(path: string): Promise<string>
}
