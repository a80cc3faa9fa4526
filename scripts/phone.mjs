// Generates the Android or the iOS project, from a fresh clone on.
import { ensureChromium, ensurePackages } from './bootstrap/install.mjs'
import { giveUp } from './bootstrap/shell.mjs'

const platform = process.argv[2]
if (platform !== 'android' && platform !== 'ios') giveUp('Name the platform: android or ios.')

await ensurePackages()
// It draws the icons.
await ensureChromium()
const { register } = await import('tsx/esm/api')
register()
await import('./phone/generate.ts')
