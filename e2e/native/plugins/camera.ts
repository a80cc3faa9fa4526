import { Rejection, type Bridge } from '../bridge.ts'

interface Video {
  uri: string
  /** A JPEG in Base64. */
  thumbnail: string
  metadata: { duration: number; resolution: string }
}

/** Android names its results by bare paths, and hands them over as they are, whatever `quality` says. */
export function fakeCamera(bridge: Bridge) {
  let choice: (string | Video)[] = []

  function takeChoice({ includeMetadata = false }, action: string, code: string) {
    if (choice.length === 0)
      throw new Rejection(`Couldn't ${action} because the process was canceled.`, `OS-PLUG-CAMR-${code}`)
    return choice
      .splice(0)
      .map((item) =>
        typeof item === 'string'
          ? { type: 0, uri: item, saved: false }
          : { type: 1, ...item, saved: false, metadata: includeMetadata ? item.metadata : undefined },
      )
  }

  bridge.register('Camera', {
    takePhoto: (options: object) => takeChoice(options, 'take photo', '0006')[0],
    recordVideo: (options: object) => takeChoice(options, 'record video', '0017')[0],
    chooseFromGallery: (options: object) => ({
      results: takeChoice(options, 'choose media from the gallery', '0020'),
    }),
  })

  return {
    /** The pictures' paths, or videos, that the camera or the album gives next. Without any, the user backs out. */
    willGive: (...items: (string | Video)[]) => void (choice = items),
  }
}
