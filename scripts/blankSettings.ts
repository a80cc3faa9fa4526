import { loadEnv } from 'vite'

/** Blanks what `.env` and the environment set here, which counts as not set: the tests hold for the defaults. */
export const blankSettings = (mode: string) =>
  Object.fromEntries(Object.keys(loadEnv(mode, '.', 'APP_')).map((name) => [name, '']))
