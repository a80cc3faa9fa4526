// Builds the app and generates one phone project around it, afresh each time. See docs/phones.md.
import { rmSync } from 'node:fs'
import { giveUp, run } from '../bootstrap/shell.mjs'
import { applyAndroidManifest } from './android.ts'
import { capacitorConfigFor } from './capacitorConfig.ts'
import { applyIosManifest } from './ios.ts'
import { write } from './projectFiles.ts'
import { allowsPlainHttp, namesHost, usesPlainHttp } from './settings.ts'

/**
 * Anything but `ios` means Android here, even no argument at all; `phone.mjs` refuses other names
 * before it imports this.
 */
const platform = process.argv[2] === 'ios' ? 'ios' : 'android'

/**
 * The output is collected and shown only when the command fails. `giveUp` then ends the process,
 * so no later step works on a half-made project.
 */
async function step(command: string) {
  const { ok, output } = await run(command, { quiet: true, env: { CI: '1' } })
  if (!ok) giveUp(`${command} failed:\n${output}`)
}

// Capacitor's command line needs Node 22; an older Node borrows one from the registry.
const cap = (words: string) =>
  step(parseInt(process.versions.node) >= 22 ? `npx cap ${words}` : `npx -y -p node@24 -c "cap ${words}"`)

// Both checks on the address come before the build and the deletion below, so a refused run leaves
// an existing project as it was.
if (!namesHost) giveUp('APP_BASE_URL names no host: a phone needs the API root in full, with https://.')
if (usesPlainHttp && !allowsPlainHttp) {
  giveUp(
    [
      'The API root is not an https: address. Hot updates are not signed, so anyone on the network path',
      'could install code on the phones, and read every password.',
      'Set APP_BASE_URL to an https: address, or APP_ALLOW_PLAIN_HTTP=on for a network that you trust.',
    ].join('\n'),
  )
}

console.log('Building the app…')
await step('npm run build')

console.log(`Generating ${platform}/…`)
write('capacitor.config.json', `${JSON.stringify(capacitorConfigFor(platform), null, 2)}\n`)
// Several edits put the found text back with an addition, so they need the untouched template that
// `cap add` creates, not a project edited earlier.
rmSync(platform, { recursive: true, force: true })
await cap(`add ${platform}`)
await (platform === 'ios' ? applyIosManifest() : applyAndroidManifest())
await cap(`sync ${platform}`)

console.log(`${platform}/ is ready. The remaining steps are in docs/phones.md.`)
