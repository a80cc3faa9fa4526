import { statSync } from 'node:fs'
import { delimiter, join } from 'node:path'

// The headless shell comes first: it opens a page at a fraction of the full browser's cost.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
]

/** @param {string} name */
export function findOnPath(name) {
  return (process.env.PATH ?? '')
    .split(delimiter)
    .map((folder) => join(folder, name))
    .find((path) => statSync(path, { throwIfNoEntry: false })?.isFile())
}

/** The computer's own Chromium; without one, Playwright uses the one it downloaded. */
export const findChromium = () => process.env.CHROMIUM_PATH || names.map(findOnPath).find(Boolean)
