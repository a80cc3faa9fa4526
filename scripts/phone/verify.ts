// Reads the two generated projects back and fails on whatever they lack.
import assert from 'node:assert/strict'
import { existsSync, readFileSync } from 'node:fs'
import packageJson from '../../package.json' with { type: 'json' }
import { manifest } from '../../src/manifest.ts'
import { giveUp } from '../bootstrap/shell.mjs'
import { androidPermissions, iosUsageTexts } from './permissions.ts'
import { hasFirebase, MINIMUM_IOS, MINIMUM_WEB_VIEW, OUTDATED_PAGE, usesPlainHttp } from './settings.ts'

const { name, versionName, versionCode } = manifest

/**
 * A dependency counts as a plugin when its own package.json has a `capacitor` key at the top
 * level. The look into `node_modules` needs the packages installed.
 */
const isPlugin = (dependency: string) =>
  'capacitor' in JSON.parse(readFileSync(`node_modules/${dependency}/package.json`, 'utf8'))
const plugins = Object.keys(packageJson.dependencies).filter(isPlugin)

/**
 * The first folder of a path names the project, and with it the command in the message:
 * `ios/App/App/Info.plist` leads to `npm run phone:ios`.
 */
function readBytes(path: string) {
  const [project] = path.split('/')
  if (!existsSync(path))
    giveUp(`The project in ${project}/ is missing or unfinished: run \`npm run phone:${project}\` first.`)
  return readFileSync(path)
}

const read = (path: string) => readBytes(path).toString()

/**
 * Texts are compared as plain substrings, so blanks, quotes and line ends count. The file is read
 * again for each text.
 */
function expectTexts(path: string, ...texts: string[]) {
  for (const text of texts) assert(read(path).includes(text), `${path} lacks ${text}`)
}

/**
 * Works in both directions: a text that ought to be absent fails as surely as one that is lacking.
 */
function expectPresence(path: string, text: string, isWanted: boolean) {
  assert.equal(read(path).includes(text), isWanted, `${path} should ${isWanted ? '' : 'not '}contain ${text}`)
}

function readPng(path: string) {
  const png = readBytes(path)
  // A PNG opens with an 8-byte signature and the length and type of its header chunk, 4 bytes
  // each, so the width stands at byte 16. Byte 25 is the colour type, where 2 means RGB without
  // alpha; any other type is reported as having alpha.
  return { width: png.readUInt32BE(16), hasAlpha: png[25] !== 2 }
}

function verifyWebApp(folder: string) {
  // The script's name is taken from the page itself, so it may change with each build:
  // `src="/assets/index-abc.js"` asks for `public/assets/index-abc.js`.
  const script = /src="(\/assets\/[^"]+\.js)"/.exec(read(`${folder}/public/index.html`))?.[1]
  assert(script && existsSync(`${folder}/public${script}`), `${folder}/public does not hold the built app`)
  expectTexts(`${folder}/capacitor.config.json`, '"launchAutoHide": false', '"readyTimeout"')
  // The key itself has to be absent, whatever value it would carry.
  expectPresence(`${folder}/capacitor.config.json`, 'webContentsDebuggingEnabled', false)
}

function verifyAndroid() {
  const main = 'android/app/src/main'
  verifyWebApp(`${main}/assets`)
  // The line end after the version code keeps 12 from being found in `versionCode 123`.
  expectTexts(
    'android/app/build.gradle',
    `versionCode ${versionCode}\n`,
    `versionName "${versionName}"`,
    `excludes += '/META-INF/versions/9/OSGI-INF/MANIFEST.MF'`,
  )
  expectTexts(`${main}/res/values/strings.xml`, `"app_name">${name}<`)
  expectTexts(
    `${main}/AndroidManifest.xml`,
    'allowBackup="false"',
    'dataExtractionRules="@xml/data_extraction_rules"',
    `usesCleartextTraffic="${usesPlainHttp}"`,
    // Without it the keyboard covers the field that is being filled in.
    'windowSoftInputMode="adjustResize"',
    ...['INTERNET', ...androidPermissions].map((permission) => `"android.permission.${permission}"`),
  )
  // Follows the same switch as `usesCleartextTraffic` above, so the two cannot disagree about
  // plain HTTP.
  expectPresence(`${main}/assets/capacitor.config.json`, '"androidScheme": "http"', usesPlainHttp)
  expectTexts(
    `${main}/res/xml/data_extraction_rules.xml`,
    ...['cloud-backup', 'device-transfer'].map((way) => `<${way}>\n        <exclude domain="root" />`),
  )
  // From there other apps are handed a document or a package, and the camera its file.
  expectTexts(`${main}/res/xml/file_paths.xml`, '<cache-path')
  expectTexts(
    `${main}/assets/capacitor.config.json`,
    `"minWebViewVersion": ${MINIMUM_WEB_VIEW}`,
    `"errorPath": "${OUTDATED_PAGE}"`,
  )
  expectTexts(`${main}/assets/public/${OUTDATED_PAGE}`, 'com.google.android.webview')
  // Only the push plugin depends on Firebase's file. Without that file it must be gone from both
  // the Gradle settings and the plugin list, while the other plugins must be in both.
  for (const plugin of plugins) {
    const isWanted = hasFirebase || plugin !== '@capacitor/push-notifications'
    expectPresence('android/capacitor.settings.gradle', `/${plugin}/android'`, isWanted)
    expectPresence(`${main}/assets/capacitor.plugins.json`, `"${plugin}"`, isWanted)
  }
  // At xxxhdpi a dp is four pixels, so 432 pixels are 108 dp, and the 1152 below are 288 dp.
  assert.equal(readPng(`${main}/res/mipmap-xxxhdpi/ic_launcher_background.png`).width, 432)
  assert.equal(readPng(`${main}/res/drawable-xxxhdpi/launch_logo.png`).width, 1152)
}

function verifyIos() {
  const app = 'ios/App/App'
  verifyWebApp(app)
  expectTexts(
    'ios/App/App.xcodeproj/project.pbxproj',
    `MARKETING_VERSION = ${versionName};`,
    `CURRENT_PROJECT_VERSION = ${versionCode};`,
    `IPHONEOS_DEPLOYMENT_TARGET = ${MINIMUM_IOS};`,
    'App/App.entitlements',
  )
  expectTexts(`${app}/Info.plist`, `<string>${name}</string>`, ...Object.keys(iosUsageTexts))
  expectPresence(`${app}/Info.plist`, 'NSAllowsArbitraryLoads', usesPlainHttp)
  expectTexts(
    `${app}/AppDelegate.swift`,
    'isExcludedFromBackup',
    'capacitorDidRegisterForRemoteNotifications',
  )
  expectTexts(`${app}/App.entitlements`, '<key>aps-environment</key>')
  // Unlike Android, where the same key must name the page for an outdated web view.
  expectPresence(`${app}/capacitor.config.json`, 'errorPath', false)
  expectTexts('ios/App/CapApp-SPM/Package.swift', ...plugins.map((plugin) => `/${plugin}"`))
  // Xcode resolves no package that names a folder it lacks.
  for (const plugin of plugins) {
    const folder = `node_modules/${plugin}`
    // The paths in a plugin's Package.swift are relative to that plugin's folder, so each is
    // looked up there.
    for (const [, path] of readFileSync(`${folder}/Package.swift`, 'utf8').matchAll(/\bpath: "([^"]+)"/g))
      assert(existsSync(`${folder}/${path}`), `${folder} lacks ${path}: run \`npm run phone:ios\` again`)
  }
  // The App Store refuses an icon with an alpha channel.
  assert.deepEqual(readPng(`${app}/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png`), {
    width: 1024,
    hasAlpha: false,
  })
}

// A failed assertion throws and ends the run, so the iOS project is checked only once the Android
// one has passed, and the closing line is printed only when both have.
assert.equal(packageJson.version, versionName, 'package.json and src/manifest.ts name different versions')
verifyAndroid()
verifyIos()
console.log(
  `Both phone projects hold ${name} ${versionName} (${versionCode}), clear text ${usesPlainHttp ? 'on' : 'off'}.`,
)
