export type MediaSource = 'camera' | 'album'

export interface ChosenFile {
  /** A temporary file; release it when done. */
  path: string
  name: string
  size: number
}

export interface MediaDevice {
  /** Rejects with an error whose message holds "cancel" when the user backs out. */
  chooseImages(source: MediaSource, count: number, isCompressed: boolean): Promise<ChosenFile[]>
  saveImage(path: string): Promise<void>
}
