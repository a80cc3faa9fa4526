/*
 * Ensures the packages first, as tsx, which loads `dev.ts`, is one.
 */
import { ensurePackages } from './bootstrap/install.mjs'

await ensurePackages()
const { register } = await import('tsx/esm/api')
register()
await import('./dev.ts')
