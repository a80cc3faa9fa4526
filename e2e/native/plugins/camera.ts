import { posix } from 'node:path'
import { Rejection, type Bridge } from '../bridge.ts'
import { folders, type Disk } from './files.ts'

interface Video {
  uri: string
  /** A JPEG in Base64. */
  thumbnail: string
  metadata: { duration: number; resolution: string }
}

const [JPEG_START, JPEG_END] = [Buffer.from([0xff, 0xd8]), Buffer.from([0xff, 0xd9])]

/** Android names its results by bare paths, and hands them over as they are, whatever `quality` says. */
export function fakeCamera(bridge: Bridge, disk: Disk) {
  let choice: (string | Video)[] = []
  let staysOpen = false
  let isClosed = false

  /** The older calls decode each picture, HEIC too, and write a JPEG of it: here, the one that the file holds. */
  function pickJpegs(): { path: string }[] {
    if (choice.length === 0) throw new Rejection('User cancelled photos app')
    return choice.splice(0).map((item) => {
      const original = String(item)
      const name = posix.basename(original) + (/\.jpe?g/.test(original) ? '' : `.${Date.now()}.jpeg`)
      const content = disk.read(original)
      const jpeg = content.subarray(content.indexOf(JPEG_START), content.lastIndexOf(JPEG_END) + 2)
      return { path: encodeURI(`file://${disk.write(`${folders.CACHE}/${name}`, jpeg)}`) }
    })
  }

  function takeChoice({ includeMetadata = false }, action: string, code: string) {
    if (isClosed) throw new Rejection("Couldn't access camera. Check your permissions.", 'OS-PLUG-CAMR-0003')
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
    takePhoto: (options: object) =>
      staysOpen ? new Promise(() => {}) : takeChoice(options, 'take photo', '0006')[0],
    recordVideo: (options: object) => takeChoice(options, 'record video', '0017')[0],
    chooseFromGallery: (options: object) => ({
      results: takeChoice(options, 'choose media from the gallery', '0020'),
    }),
    getPhoto: () => pickJpegs()[0],
    pickImages: () => ({ photos: pickJpegs() }),
  })

  return {
    /** The pictures' paths, or videos, that the camera or the album gives next. Without any, the user backs out. */
    willGive: (...items: (string | Video)[]) => void (choice = items),
    /** Until the app is closed behind the camera, which then has nobody to answer. */
    willStayOpen: (stays = true) => void (staysOpen = stays),
    /** The user has denied it to the app. */
    willBeDenied: () => void (isClosed = true),
  }
}
