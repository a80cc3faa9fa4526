import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

export function write(path: string, content: string | Buffer) {
  mkdirSync(dirname(path), { recursive: true })
  writeFileSync(path, content)
}

/** A template that has changed with a new Capacitor fails here instead of losing a setting unnoticed. */
export function edit(path: string, ...changes: [from: string | RegExp, to: string][]) {
  let text = readFileSync(path, 'utf8')
  for (const [from, to] of changes) {
    if (text.split(from).length < 2) throw new Error(`${path} no longer contains ${from}`)
    text = text.replace(from, to)
  }
  writeFileSync(path, text)
}
