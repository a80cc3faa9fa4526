/*
 * Turns a newly added Android project into this app's own by editing the template's files, writing
 * a few new ones and drawing the icons. `applyAndroidManifest` is the way in: it sets the version
 * in Gradle, then sees to the app manifest, the look and the Firebase file in turn. Each edit
 * pairs a text to find with its replacement, in which `$&` stands for the found text, so the edits
 * depend on the template's wording.
 */
import { copyFileSync, readdirSync, rmSync } from 'node:fs'
import { manifest } from '../../src/manifest.ts'
import { androidPermissionLimits, androidPermissions } from './permissions.ts'
import { drawPictures, type Picture } from './pictures.ts'
import { edit, write } from './projectFiles.ts'
import { FIREBASE_FILE, hasFirebase, usesPlainHttp } from './settings.ts'

const MAIN = 'android/app/src/main'
const RES = `${MAIN}/res`
/**
 * Pixels per dp for each density. At hdpi a launcher icon of 48 dp is 48 * 1.5 = 72 pixels wide,
 * and an adaptive layer of 108 dp is 162.
 */
const DENSITIES = { mdpi: 1, hdpi: 1.5, xhdpi: 2, xxhdpi: 3, xxxhdpi: 4 }
const XML = '<?xml version="1.0" encoding="utf-8"?>'

function permissionTag(name: string) {
  // `READ_EXTERNAL_STORAGE` has the limit 32 and so gets `android:maxSdkVersion="32"`. A name
  // without a limit, such as `CAMERA`, gets no such attribute and is requested on every Android
  // version.
  const lastLevel = androidPermissionLimits[name]
  const limit = lastLevel ? ` android:maxSdkVersion="${lastLevel}"` : ''
  return `    <uses-permission android:name="android.permission.${name}"${limit} />\n`
}

function applyAppManifest() {
  const permissions = androidPermissions.map(permissionTag)
  edit(
    `${MAIN}/AndroidManifest.xml`,
    [
      'android:allowBackup="true"',
      `android:allowBackup="false"
        android:fullBackupContent="false"
        android:dataExtractionRules="@xml/data_extraction_rules"
        android:usesCleartextTraffic="${usesPlainHttp}"`,
    ],
    [
      'android:launchMode=',
      `android:screenOrientation="portrait"
            android:windowSoftInputMode="adjustResize"
            $&`,
    ],
    [
      '</application>',
      `    <meta-data
            android:name="com.google.firebase.messaging.default_notification_icon"
            android:resource="@drawable/ic_notification" />
    $&`,
    ],
    ['</manifest>', `${permissions.join('')}$&`],
  )

  // From Android 12 on, `allowBackup` no longer covers the move to a new phone.
  const nothing = ['root', 'file', 'database', 'sharedpref', 'external']
    .map((domain) => `        <exclude domain="${domain}" />`)
    .join('\n')
  // Cloud backup and the move to a new phone are configured apart from each other, so both get the
  // full list of exclusions.
  const rules = ['cloud-backup', 'device-transfer'].map((way) => `    <${way}>\n${nothing}\n    </${way}>\n`)
  write(
    `${RES}/xml/data_extraction_rules.xml`,
    `${XML}\n<data-extraction-rules>\n${rules.join('')}</data-extraction-rules>\n`,
  )
}

async function applyLook() {
  // This has to come first: the splash file and the pictures below go into folders whose names
  // also start with `drawable`, and would be deleted with the template's own.
  for (const folder of readdirSync(RES).filter((name) => name.startsWith('drawable')))
    rmSync(`${RES}/${folder}`, { recursive: true })

  write(
    `${RES}/drawable/splash.xml`,
    `${XML}
<layer-list xmlns:android="http://schemas.android.com/apk/res/android">
    <item android:drawable="@android:color/white" />
    <item android:drawable="@drawable/launch_logo" android:gravity="center" />
</layer-list>
`,
  )
  edit(
    `${RES}/values/styles.xml`,
    ['Theme.AppCompat.DayNight.', 'Theme.AppCompat.Light.'],
    [
      '<item name="android:background">@drawable/splash</item>',
      `$&
        <item name="windowSplashScreenBackground">@android:color/white</item>
        <item name="windowSplashScreenAnimatedIcon">@drawable/launch_logo</item>
        <item name="android:windowLightStatusBar">true</item>`,
    ],
  )
  // The adaptive icons get a picture as their background instead of a plain colour. It is the
  // `ic_launcher_background.png` drawn below for each density, so the two names must stay the
  // same.
  for (const icon of ['ic_launcher', 'ic_launcher_round'])
    edit(`${RES}/mipmap-anydpi-v26/${icon}.xml`, [
      '@color/ic_launcher_background',
      '@mipmap/ic_launcher_background',
    ])

  // Launchers and the launch screen show only the middle two thirds of their pictures.
  const pictures = Object.entries(DENSITIES).flatMap(([density, dp]): Picture[] => [
    { path: `${RES}/mipmap-${density}/ic_launcher.png`, size: 48 * dp, look: 'logo' },
    { path: `${RES}/mipmap-${density}/ic_launcher_round.png`, size: 48 * dp, look: 'round' },
    { path: `${RES}/mipmap-${density}/ic_launcher_background.png`, size: 108 * dp, look: 'backdrop' },
    { path: `${RES}/mipmap-${density}/ic_launcher_foreground.png`, size: 108 * dp, look: 'mark', scale: 0.6 },
    { path: `${RES}/drawable-${density}/ic_notification.png`, size: 24 * dp, look: 'mark' },
    { path: `${RES}/drawable-${density}/launch_logo.png`, size: 288 * dp, look: 'logo', scale: 0.4 },
  ])
  await drawPictures(pictures)
}

export async function applyAndroidManifest() {
  edit(
    'android/app/build.gradle',
    [/versionCode \d+/, `versionCode ${manifest.versionCode}`],
    [/versionName ".*"/, `versionName "${manifest.versionName}"`],
    // Two libraries bring this file, and Android's packager refuses the second.
    [
      'buildTypes {',
      `packaging { resources { excludes += '/META-INF/versions/9/OSGI-INF/MANIFEST.MF' } }
    $&`,
    ],
  )
  // The app manifest refers to the `ic_notification` picture, which exists only once `applyLook`
  // has drawn it. Both must have run before the project is built.
  applyAppManifest()
  await applyLook()
  // The same flag decides in the Capacitor configuration whether the push plug-in is included, so
  // a package without this file also lacks the plug-in that would need it.
  if (hasFirebase) copyFileSync(FIREBASE_FILE, `android/app/${FIREBASE_FILE}`)
  else console.warn(`There is no ${FIREBASE_FILE}, so this package will receive no push.`)
}
