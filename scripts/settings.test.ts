/*
 * Checks the list of settings from two sides: a real build, kept in memory, must contain listed
 * values only, and `.env.example` must explain the listed names.
 */
import { readFileSync } from 'node:fs'
import { build } from 'vite'
import { expect, it, vi } from 'vitest'
import { settingNames } from './settings.ts'

it('builds the settings into the script and nothing else of the environment, whatever its name begins with', async () => {
  vi.stubEnv('APP_SITE_URL', 'https://firm.example')
  // `APP_SITE_URL_TOKEN` begins with a listed name, so matching by prefix would let it through.
  for (const name of ['APP_SECRET', 'APP_SITE_URL_TOKEN', 'VITE_SECRET']) vi.stubEnv(name, 'hidden')
  const rolldownOptions = { input: 'src/config.ts', preserveEntrySignatures: 'strict' } as const
  const built = await build({ logLevel: 'error', build: { write: false, rolldownOptions } })
  expect(JSON.stringify(built)).toContain('https://firm.example')
  expect(JSON.stringify(built)).not.toContain('hidden')
})

it('explains every setting in .env.example, and beside them only that of the phone projects', () => {
  // Finds names in commented-out lines such as `#APP_SITE_URL=`.
  const explained = readFileSync('.env.example', 'utf8').match(/(?<=^#)APP_\w+(?==)/gm) ?? []
  expect(explained.sort()).toEqual([...settingNames, 'APP_ALLOW_PLAIN_HTTP'].sort())
})
