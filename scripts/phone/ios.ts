/*
 * Turns a newly added iOS project into this app's own: version numbers, permission texts, privacy
 * reasons, push notifications, backup rules and pictures. `applyIosManifest` is the way in and
 * runs the other steps in turn. Several of them edit the same Xcode project file, one after
 * another, by finding the template's text and replacing it, with `$&` standing for what was found.
 * A new file must also be entered in that project file, or Xcode leaves it out of the app, which
 * is what `addResource` is for.
 */
import { createHash } from 'node:crypto'
import { mkdirSync, readdirSync } from 'node:fs'
import { manifest } from '../../src/manifest.ts'
import { iosLanguages, iosUsageTexts } from './permissions.ts'
import { drawPictures, type Picture } from './pictures.ts'
import { plistEntries, plistFile } from './plist.ts'
import { edit, write } from './projectFiles.ts'
import { MINIMUM_IOS, usesPlainHttp } from './settings.ts'

const APP = 'ios/App/App'
const PROJECT = 'ios/App/App.xcodeproj/project.pbxproj'

const mapValues = <From, To>(record: Record<string, From>, map: (value: From) => To) =>
  Object.fromEntries(Object.entries(record).map(([key, value]) => [key, map(value)]))

/** Writes a file beside Info.plist and has Xcode put it into the app. */
function addResource(name: string, fileType: string, content: string) {
  // Xcode's project file names each object by 24 hexadecimal digits. Hashing the role together
  // with the file name gives the same ids on every run, and different ones for the file and for
  // its build entry.
  const idOf = (role: string) =>
    createHash('sha1')
      .update(role + name)
      .digest('hex')
      .slice(0, 24)
      .toUpperCase()
  const [file, build] = [idOf('file'), idOf('build')]
  write(`${APP}/${name}`, content)
  // A resource takes four entries: the build file, the file reference, a place in the folder's
  // list and a place in the Resources build phase. The list takes the id of the file and the phase
  // takes the id of the build entry; swapped, they would point at the wrong kind of object. Both
  // are placed right after the template's `Assets.xcassets`.
  edit(
    PROJECT,
    ['/* End PBXBuildFile section */', `\t\t${build} = {isa = PBXBuildFile; fileRef = ${file}; };\n$&`],
    [
      '/* End PBXFileReference section */',
      `\t\t${file} = {isa = PBXFileReference; lastKnownFileType = ${fileType}; path = ${name}; sourceTree = "<group>"; };\n$&`,
    ],
    ['/* Assets.xcassets */,', `$&\n\t\t\t\t${file},`],
    ['/* Assets.xcassets in Resources */,', `$&\n\t\t\t\t${build},`],
  )
}

function applyInfo() {
  // Info.plist itself holds the English permission texts; the catalogue below adds every language
  // under the same keys.
  const entries = plistEntries({
    ...mapValues(iosUsageTexts, ({ en }) => en),
    CFBundleLocalizations: [...iosLanguages],
    UIUserInterfaceStyle: 'Light',
    UIStatusBarStyle: 'UIStatusBarStyleDarkContent',
    ...(usesPlainHttp && { NSAppTransportSecurity: { NSAllowsArbitraryLoads: true } }),
  })
  edit(
    `${APP}/Info.plist`,
    // The phone's list comes first; the tablet's stays whole.
    [/\s*<string>UIInterfaceOrientationLandscapeLeft<\/string>\s*<string>\w+LandscapeRight<\/string>/, ''],
    [/<\/dict>\s*<\/plist>/, `${entries}$&`],
  )

  // A key such as `NSCameraUsageDescription` becomes one entry with five localizations, one for
  // each language code in its texts.
  const strings = mapValues(iosUsageTexts, (texts) => ({
    extractionState: 'manual',
    localizations: mapValues(texts, (value) => ({ stringUnit: { state: 'translated', value } })),
  }))
  const catalogue = { sourceLanguage: 'en', strings, version: '1.0' }
  addResource('InfoPlist.xcstrings', 'text.json.xcstrings', JSON.stringify(catalogue, null, 2))

  // The App Store's reasons for reading the app's own preferences and the dates of its own files.
  const NSPrivacyAccessedAPITypes = Object.entries({ UserDefaults: 'CA92.1', FileTimestamp: 'C617.1' }).map(
    ([category, reason]) => ({
      NSPrivacyAccessedAPIType: `NSPrivacyAccessedAPICategory${category}`,
      NSPrivacyAccessedAPITypeReasons: [reason],
    }),
  )
  addResource('PrivacyInfo.xcprivacy', 'text.xml', plistFile({ NSPrivacyAccessedAPITypes }))
}

/**
 * The first edit runs at launch and marks two folders as excluded from backup. The second matches
 * the last closing brace of the file, which ends the class, puts two methods before it and closes
 * the class again. They pass the push token, or the failure to get one, on to Capacitor as
 * notifications; without them the push plug-in would hear of neither.
 */
function applyAppDelegate() {
  edit(
    `${APP}/AppDelegate.swift`,
    [
      '// Override point for customization after application launch.',
      `// Customers' documents and signatures stay out of backups.
        var values = URLResourceValues()
        values.isExcludedFromBackup = true
        for folder in [FileManager.SearchPathDirectory.documentDirectory, .libraryDirectory] {
            var url = FileManager.default.urls(for: folder, in: .userDomainMask)[0]
            try? url.setResourceValues(values)
        }`,
    ],
    [
      /}\s*$/,
      `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
}
`,
    ],
  )
}

/** Every picture that the template has in an image set, drawn anew. */
const redrawn = (set: string, picture: Omit<Picture, 'path'>): Picture[] =>
  readdirSync(`${APP}/Assets.xcassets/${set}`)
    .filter((name) => name.endsWith('.png'))
    .map((name) => ({ ...picture, path: `${APP}/Assets.xcassets/${set}/${name}`, isOpaque: true }))

export async function applyIosManifest() {
  // Its Package.swift names this folder, which npm does not deliver, and Xcode resolves no package that lacks one.
  mkdirSync('node_modules/@capacitor-community/file-opener/ios/PluginTests', { recursive: true })
  // Xcode turns it into "production" when it exports for the store.
  write(`${APP}/App.entitlements`, plistFile({ 'aps-environment': 'development' }))
  // The settings stand once in each build configuration, so their patterns carry the `g` flag to
  // change debug and release alike. The line that names the entitlements file is added after each
  // `INFOPLIST_FILE`; without it Xcode would sign the app without the push entitlement.
  edit(
    PROJECT,
    [/MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${manifest.versionName};`],
    [/CURRENT_PROJECT_VERSION = .*;/g, `CURRENT_PROJECT_VERSION = ${manifest.versionCode};`],
    [/IPHONEOS_DEPLOYMENT_TARGET = .*;/g, `IPHONEOS_DEPLOYMENT_TARGET = ${MINIMUM_IOS};`],
    [/INFOPLIST_FILE = .*;/g, '$&\n\t\t\t\tCODE_SIGN_ENTITLEMENTS = App/App.entitlements;'],
    [
      /knownRegions = \([^)]*\)/,
      `knownRegions = (Base, ${iosLanguages.map((code) => `"${code}"`).join(', ')})`,
    ],
  )
  applyInfo()
  applyAppDelegate()
  // The pictures keep the names they have in the template, so the lists of files inside the image
  // sets stay valid.
  await drawPictures([
    ...redrawn('AppIcon.appiconset', { size: 1024, look: 'square' }),
    ...redrawn('Splash.imageset', { size: 2732, look: 'logo', scale: 0.13 }),
  ])
}
