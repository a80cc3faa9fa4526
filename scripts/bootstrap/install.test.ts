/*
 * Checks when `ensurePackages` decides that npm has to run, by giving it a lock file and a list of
 * installed packages in a throwaway folder. The shell's `run` is mocked, so nothing is installed
 * and the number of its calls is the number of installs. `ensurePackages` reads its files relative
 * to the working directory, so each test moves into a new folder, and moves back before that
 * folder is deleted.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ensurePackages } from './install.mjs'
import { run } from './shell.mjs'

vi.mock('./shell.mjs', () => ({ run: vi.fn() }))

const project = process.cwd()
let folder = ''
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'install-'))
  process.chdir(folder)
  vi.spyOn(console, 'log').mockReturnValue()
  vi.mocked(run).mockReset().mockResolvedValue({ ok: true, output: '' })
})
afterEach(() => {
  process.chdir(project)
  rmSync(folder, { recursive: true })
})

const list = (packages: Record<string, object>) => JSON.stringify({ packages })
const vue = { 'node_modules/vue': { version: '3.5.1' } }
const shared = { 'node_modules/@vue/shared': { version: '3.5.1' } }
/**
 * The entry with the empty name is the project itself and `mac-only` is optional, so an installed
 * list with neither of them still counts as finished.
 */
const wanted = { '': {}, ...vue, ...shared, 'node_modules/mac-only': { version: '1.0.0', optional: true } }

it.each([
  ['a finished install', 0, list({ ...vue, ...shared })],
  ['no install', 1, undefined],
  ['a list that was cut short', 1, list({ ...vue, ...shared }).slice(0, -9)],
  ['a missing indirect package', 1, list(vue)],
  ['another version of one', 1, list({ ...vue, 'node_modules/@vue/shared': { version: '3.4.0' } })],
  [
    'one that is left over',
    1,
    list({ ...vue, ...shared, 'node_modules/vue/node_modules/x': { version: '1.0.0' } }),
  ],
])('%s takes %i installs', async (_name, installs, installed) => {
  writeFileSync('package-lock.json', list(wanted))
  mkdirSync('node_modules')
  if (installed) writeFileSync('node_modules/.package-lock.json', installed)
  await ensurePackages()
  expect(run).toHaveBeenCalledTimes(installs)
})
