/*
 * Builds the browser map script with Vite on the first request and serves that same text
 * afterwards.
 */
import { fileURLToPath } from 'node:url'
import type { Api } from '../core/api.ts'

/** The stand-in's modules as the one classic script that a page expects. */
async function bundle() {
  const { build } = await import('vite')
  const entry = fileURLToPath(new URL('./script/main.ts', import.meta.url))
  const built = await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, minify: false, lib: { entry, formats: ['iife'], name: 'webMap' } },
  })
  // build may return one result or several; a watcher would have no output.
  const [result] = [built].flat()
  if (!result || !('output' in result)) throw new Error('The web map script was not built')
  return result.output[0].code
}

/**
 * Holds the promise, not the text, so that requests arriving during the build share it.
 */
let script: Promise<string> | undefined

export function webMapRoutes({ app }: Api) {
  app.get('/web-map/api.js', async (context) =>
    context.body(await (script ??= bundle()), 200, { 'Content-Type': 'text/javascript; charset=utf-8' }),
  )
}
