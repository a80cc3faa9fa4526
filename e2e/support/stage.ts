import { execFile } from 'node:child_process'
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { resolve } from 'node:path'
import { promisify } from 'node:util'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { createSandbox } from '../../sandbox/app.ts'
import { listen } from '../../sandbox/listen.ts'
import { sandboxSettings } from '../../sandbox/settings.ts'
import { blankSettings } from '../../scripts/settings.ts'

export const builds = {
  full: { root: '.', mode: 'production', switchesOn: true },
  shipped: { root: '.', mode: 'production', switchesOn: false },
  web: { root: '.', mode: 'web', switchesOn: true },
  // In web mode, because only there does the direct upload of the web build run.
  probe: { root: 'e2e/probe', mode: 'web', switchesOn: false },
  // For what needs messaging and the app's own upload.
  appProbe: { root: 'e2e/probe', mode: 'production', switchesOn: true },
  floor: { root: 'bench/floor', mode: 'production', switchesOn: false },
}

export type BuildName = keyof typeof builds

/** Where the back office listens, and where each build is written and served. */
export interface Stage {
  sandbox: string
  sites: Record<BuildName, { folder: string; origin: string }>
}

/** A page of the app's origin without the app, from which its storage can be written. */
export const BLANK_PAGE = '/__blank'

/** Everything takes a free port and a folder of its own, so that runs never meet. */
export async function openStage() {
  mkdirSync('.cache/builds', { recursive: true })
  const root = mkdtempSync('.cache/builds/run-')
  const sandbox = await listen(0, (origin) => createSandbox(origin, { control: true }))
  const servers = [sandbox]

  async function serve(name: BuildName) {
    const folder = `${root}/${name}`
    mkdirSync(folder)
    const site = new Hono().get(BLANK_PAGE, (c) => c.html('')).use(serveStatic({ root: folder }))
    const server = await listen(0, () => site)
    servers.push(server)
    return { folder, origin: server.origin }
  }

  const stage: Stage = {
    sandbox: sandbox.origin,
    sites: {
      full: await serve('full'),
      shipped: await serve('shipped'),
      web: await serve('web'),
      probe: await serve('probe'),
      appProbe: await serve('appProbe'),
      floor: await serve('floor'),
    },
  }
  function close() {
    for (const server of servers) server.close()
    rmSync(root, { recursive: true, force: true })
  }
  return { stage, close }
}

export async function buildApp(stage: Stage, name: BuildName) {
  const { root, mode, switchesOn } = builds[name]
  const outDir = resolve(stage.sites[name].folder)
  // Our way of cutting up the bundle must not move the floor that it is measured against.
  const config = name === 'floor' ? `${root}/vite.config.ts` : 'vite.config.ts'
  const options = [`--config=${config}`, `--mode=${mode}`, `--outDir=${outDir}`, '--logLevel=error']
  // Vite lets one build run at a time; ours may overlap, as each has its own folder.
  const command = ['node_modules/vite/bin/vite.js', 'build', root, '--bypass-lock', ...options]
  await promisify(execFile)(process.execPath, command, {
    env: {
      ...process.env,
      NODE_ENV: 'production',
      ...blankSettings,
      ...sandboxSettings(stage.sandbox, { switchesOn }),
    },
  })
}
