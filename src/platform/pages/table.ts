import type { Component } from 'vue'
import { parseRoute } from './route'
import type { WindowStyle } from './windowStyle'

export interface PageTable {
  entry: string
  defaults: WindowStyle
  routes: ReadonlyMap<string, WindowStyle>
  loaders: Record<string, () => Promise<{ default: Component }>>
  translate: (key: string) => string
}

let table: PageTable = { entry: '', defaults: {}, routes: new Map(), loaders: {}, translate: (key) => key }

export function registerPages(pageTable: PageTable) {
  table = pageTable
}

export const getEntryRoute = () => table.entry

/** Whether the table lists the route of this address; routes match exactly. */
export const hasRoute = (url: string) => table.routes.has(parseRoute(url).path)

export const styleOf = (path: string): WindowStyle => ({ ...table.defaults, ...table.routes.get(path) })

export function resolveTitle(title = ''): string {
  const key = /^%(.+)%$/.exec(title)?.[1]
  return key ? table.translate(key) : title
}

export async function loadPage(path: string): Promise<Component> {
  const load = table.routes.has(path) && table.loaders[path]
  if (!load) throw new Error(`There is no page ${path}`)
  return (await load()).default
}

/** Fetches and evaluates a page's code ahead of the tap that will open it. */
export function preloadPage(path: string) {
  // A failure shows when the page is really opened.
  loadPage(path).catch(() => {})
}
