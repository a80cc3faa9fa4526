import { Rejection, type Bridge } from '../bridge.ts'

/** Android names its results by bare paths, and hands them over as they are, whatever `quality` says. */
export function fakeCamera(bridge: Bridge) {
  let choice: string[] = []

  function takeChoice(refusal: Rejection) {
    const paths = choice.splice(0)
    if (paths.length === 0) throw refusal
    return paths.map((uri) => ({ type: 0, uri, saved: false }))
  }

  bridge.register('Camera', {
    takePhoto: () =>
      takeChoice(
        new Rejection("Couldn't take photo because the process was canceled.", 'OS-PLUG-CAMR-0006'),
      )[0],
    chooseFromGallery: () => ({
      results: takeChoice(
        new Rejection(
          "Couldn't choose media from the gallery because the process was canceled.",
          'OS-PLUG-CAMR-0020',
        ),
      ),
    }),
  })

  return {
    /** The files that the camera or the album gives next. Without any, the user backs out. */
    willGive: (...paths: string[]) => void (choice = paths),
  }
}
