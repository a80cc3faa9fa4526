import { readFileSync } from 'node:fs'
import { resolveConfig } from 'vite'
import { expect, it, vi } from 'vitest'
import { settingNames } from './settings.ts'

it('hands the app its own settings and nothing else of the environment', async () => {
  vi.stubEnv('APP_SITE_URL', 'https://firm.example')
  vi.stubEnv('APP_SECRET', 'hidden')
  const { env } = await resolveConfig({}, 'build', 'production')
  expect(env).toMatchObject({ APP_SITE_URL: 'https://firm.example' })
  expect(env).not.toHaveProperty('APP_SECRET')
})

it('explains every setting in .env.example, and beside them only that of the phone projects', () => {
  const explained = readFileSync('.env.example', 'utf8').match(/(?<=^#)APP_\w+(?==)/gm) ?? []
  expect(explained.sort()).toEqual([...settingNames, 'APP_ALLOW_PLAIN_HTTP'].sort())
})
