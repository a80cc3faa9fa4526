export type MediaSource = 'camera' | 'album'

export interface ChosenFile {
  /** A temporary file; release it when done. */
  path: string
  name: string
  size: number
}

/** What the chooser tells of a video; 0 or empty where it tells nothing. */
export interface VideoFacts {
  /** Seconds. */
  duration: number
  width: number
  height: number
  /** A temporary JPEG of one frame. */
  thumbFilePath: string
}

export interface ChosenMedia extends ChosenFile {
  /** The MIME type; empty when the system names none. */
  type: string
  video?: VideoFacts
}

export interface ImageOptions {
  isCompressed?: boolean
  /** Whatever tells the caller, at the next launch, where a photo of the camera was to go: see `findLostPhoto`. */
  waitsFor?: unknown
}

/** A photo that was taken while Android closed the app. */
export interface LostPhoto extends ChosenFile {
  /** Milliseconds since the epoch. */
  takenAt: number
  waitsFor: unknown
}

export interface MediaDevice {
  /** Rejects with an error whose message holds "cancel" when the user backs out, or has been told why nothing came. */
  chooseImages(source: MediaSource, count: number, options: ImageOptions): Promise<ChosenFile[]>
  /** Pictures and videos together, compressed where the device does that. Rejects like `chooseImages`. */
  chooseMedia(source: MediaSource, count: number): Promise<ChosenMedia[]>
  findLostPhoto(keep: (photo: LostPhoto) => void): Promise<void>
  /** Both reject in the same way when the album is closed to the app. */
  saveImage(path: string): Promise<void>
  saveVideo(path: string): Promise<void>
}
