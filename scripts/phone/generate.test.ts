import { expect, it, vi } from 'vitest'

// Every command fails, so a run that is let through ends at its build and touches no project.
vi.mock('../bootstrap/shell.mjs', () => ({
  run: () => Promise.resolve({ ok: false, output: '' }),
  giveUp(advice: string) {
    throw new Error(advice)
  },
}))
vi.mock('./pictures.ts', () => ({}))

const REFUSED = /not an https: address.+not signed.+APP_ALLOW_PLAIN_HTTP/s
const BUILT = /^npm run build/

it.each([
  ['', '', REFUSED],
  ['http://api.example/admin-api', 'off', REFUSED],
  ['http://api.example/admin-api', 'on', BUILT],
  ['https://api.example/admin-api', '', BUILT],
  ['/admin-api', 'on', /names no host/],
])('the root %j, with plain HTTP set to %j, ends in %s', async (root, allowance, outcome) => {
  vi.stubEnv('APP_BASE_URL', root)
  vi.stubEnv('APP_ALLOW_PLAIN_HTTP', allowance)
  vi.spyOn(console, 'log').mockReturnValue()
  vi.resetModules()
  await expect(import('./generate.ts')).rejects.toThrow(outcome)
})
