import { spawn } from 'node:child_process'

/**
 * Runs a command line. Its output is shown as it comes or, when `quiet`, collected.
 * @param {string} command
 * @param {{ quiet?: boolean, env?: Record<string, string> }} options
 * @returns {Promise<{ ok: boolean, output: string }>}
 */
export function run(command, { quiet = false, env } = {}) {
  const stdio = quiet ? 'pipe' : 'inherit'
  const child = spawn(command, { shell: true, stdio, env: { ...process.env, ...env } })
  let output = ''
  for (const stream of [child.stdout, child.stderr])
    stream?.setEncoding('utf8').on('data', (text) => (output += text))
  return new Promise((resolve) => child.on('close', (code) => resolve({ ok: code === 0, output })))
}

/**
 * @param {string} advice
 * @returns {never}
 */
export function giveUp(advice) {
  console.error(advice)
  process.exit(1)
}
