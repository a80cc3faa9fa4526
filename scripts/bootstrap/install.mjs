// Runs on a fresh clone, so nothing here may import a package before it is installed.
import { existsSync, readFileSync } from 'node:fs'
import { findChromium, findOnPath } from './chromium.mjs'
import { giveUp, run } from './shell.mjs'

/** npm writes this list last, so an install that was cut short has none, or an old one. */
function listInstalled() {
  try {
    return JSON.parse(readFileSync('node_modules/.package-lock.json', 'utf8')).packages
  } catch {
    return {}
  }
}

function packagesAreInstalled() {
  const { packages: wanted } = JSON.parse(readFileSync('package-lock.json', 'utf8'))
  const installed = listInstalled()
  // The list leaves out the project itself, and what is only for other systems.
  delete wanted['']
  return Object.keys({ ...wanted, ...installed }).every((folder) =>
    installed[folder] ? installed[folder].version === wanted[folder]?.version : wanted[folder].optional,
  )
}

export async function ensurePackages() {
  const [major = 0, minor = 0] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19))
    giveUp(`Node 20.19 or later is needed, not ${process.version}.`)
  if (packagesAreInstalled()) return
  console.log('Installing the packages…')
  // Some people's settings leave out the packages that others only ask for.
  const { ok } = await run(
    'npm ci --include=dev --legacy-peer-deps=false --no-audit --no-fund --loglevel error',
  )
  if (!ok) giveUp('The packages could not be installed: mend what npm reports above and try again.')
}

/**
 * Only as root, so that nobody is asked for a password, and only on Debian itself: Ubuntu's Chromium is a snap.
 * @param {string} name
 */
async function installDebianPackage(name) {
  const isDebian =
    existsSync('/etc/os-release') && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'))
  if (!isDebian || process.getuid?.() !== 0) return false
  console.log(`Installing Debian's ${name}…`)
  const { ok, output } = await run(
    `apt-get update -qq; apt-get install -y -qq --no-install-recommends ${name}`,
    {
      quiet: true,
      env: { DEBIAN_FRONTEND: 'noninteractive' },
    },
  )
  if (!ok) console.error(output)
  return ok
}

export async function ensureChromium() {
  const own = findChromium()
  if (own) return void (existsSync(own) || giveUp(`CHROMIUM_PATH names ${own}, which does not exist.`))
  const { chromium } = await import('@playwright/test')
  if (existsSync(chromium.executablePath())) return
  for (const name of ['chromium-headless-shell', 'chromium']) if (await installDebianPackage(name)) return
  if (!(await run('npx playwright install chromium')).ok)
    giveUp('No Chromium could be installed: install Chromium or Chrome and set CHROMIUM_PATH to its program.')
}

/** Watermarks and layout are checked on drawn Chinese and Japanese text. Only Linux comes without such fonts. */
export async function ensureFonts() {
  if (process.platform !== 'linux') return
  if (findOnPath('fc-list') && (await run('fc-list :lang=zh-cn:lang=ja', { quiet: true })).output) return
  if (!(await installDebianPackage('fonts-noto-cjk')))
    console.warn(
      'No Chinese and Japanese font was found. If a journey fails on drawn text, install Noto Sans CJK.',
    )
}
