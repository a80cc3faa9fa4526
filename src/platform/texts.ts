export type TextName =
  | 'back'
  | 'home'
  | 'previous'
  | 'next'
  | 'cancel'
  | 'confirm'
  | 'close'
  | 'loading'
  | 'saveImage'
  | 'saved'
  | 'saveFailed'
  | 'openFailed'
  | 'newRelease'
  | 'takePhoto'
  | 'recordVideo'
  | 'leftOut'
  | 'chooseSingly'
  | 'allowAlbum'
  | 'allowCamera'
  | 'storageFull'
  | 'unreadable'
  | 'noAnswer'

type PlatformTexts = Record<TextName, () => string>

let texts: PlatformTexts | undefined

/** The platform knows no language tables; the app hands it the few words it shows by itself. */
export function setPlatformTexts(appTexts: PlatformTexts) {
  texts = appTexts
}

export const platformText = (name: TextName): string => texts?.[name]() ?? name
