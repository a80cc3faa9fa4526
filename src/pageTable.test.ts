/*
 * Compares the page files with the route table in both directions, leaving out the components in
 * parts folders.
 */
import { expect, test } from 'vitest'
import { pageTable } from './pageTable'

test('every route has its page, and every page its route', () => {
  const files = Object.keys(import.meta.glob(['/src/pages/**/*.vue', '!**/parts/**']))
  const pages = files.map((file) => file.slice('/src'.length, -'.vue'.length))
  expect(pages.sort()).toEqual([...pageTable.routes.keys()].sort())
})
