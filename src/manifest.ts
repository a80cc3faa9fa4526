/**
 * What this build is. The phone projects are generated from it, and it is compiled into the web bundle,
 * so a hot update reports its own version and not that of the package it runs in.
 */
export const manifest = {
  appId: 'com.mivoland.staff',
  name: 'Mivoland',
  versionName: '1.0.4',
  versionCode: 104,
}
