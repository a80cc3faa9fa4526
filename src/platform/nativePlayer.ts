/** A full-screen player that an iOS build may add as a plug-in of its own. Ours add none. */
export interface NativePlayer {
  isSupportedByJs(): unknown
  openVideoPreviewByJs(video: { url: string; title: string; poster: string; startPosition: number }): unknown
  closeVideoPreviewByJs(): unknown
  captureVideoPosterByJs(paths: { url: string; outputPath: string }): unknown
}

interface Bridge {
  Plugins?: { 'im-video-preview'?: Partial<NativePlayer> }
}

export const findNativePlayer = () =>
  (Reflect.get(window, 'Capacitor') as Bridge | undefined)?.Plugins?.['im-video-preview']
