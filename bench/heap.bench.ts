import type { CDPSession, Page } from '@playwright/test'
import { test } from '../e2e/support/index.ts'
import { ORDER_LIST } from '../e2e/support/pages.ts'
import { repeat, report } from './support/results.ts'
import { pause } from './support/stopwatch.ts'

interface Snapshot {
  snapshot: { meta: { node_fields: string[]; node_types: [string[]] } }
  nodes: number[]
}

/** Without locators, whose code would be counted in the page's heap. */
const visitForm = (page: Page) =>
  page.evaluate(async () => {
    async function find(selector: string, text: string) {
      for (;;) {
        const all = document.querySelectorAll<HTMLElement>(`[data-top] ${selector}`)
        const found = [...all].find(({ textContent }) => textContent.includes(text))
        if (found) return found
        await new Promise(requestAnimationFrame)
      }
    }
    const opener = await find('[aria-label=MV260841001] button', '确认取车')
    opener.click()
    await find('[role=checkbox]', 'チャイルドシート')
    await new Promise((resolve) => requestIdleCallback(resolve))
    history.back()
    await find('article', '')
  })

/** In MB, after a collection: all that the script engine holds, and the part of it that is compiled code. */
async function measureHeap(session: CDPSession) {
  await session.send('HeapProfiler.collectGarbage')
  const { usedSize } = await session.send('Runtime.getHeapUsage')

  let json = ''
  const collect = ({ chunk }: { chunk: string }) => (json += chunk)
  session.on('HeapProfiler.addHeapSnapshotChunk', collect)
  await session.send('HeapProfiler.takeHeapSnapshot')
  session.off('HeapProfiler.addHeapSnapshotChunk', collect)

  const { snapshot, nodes }: Snapshot = JSON.parse(json)
  const { node_fields: fields, node_types: types } = snapshot.meta
  let code = 0
  for (let at = 0; at < nodes.length; at += fields.length)
    if (nodes[at] === types[0].indexOf('code')) code += nodes[at + fields.indexOf('self_size')] ?? 0
  return { all: usedSize / 1e6, code: code / 1e6 }
}

function reportGrowth(work: string, from: number, to: number) {
  const detail = `${from.toFixed(2)} MB to ${to.toFixed(2)} MB`
  report({ work, value: (to / from - 1) * 100, budget: 10, unit: '%', detail })
}

test('heap', async ({ app, page }) => {
  const session = await page.context().newCDPSession(page)
  async function heapAfterVisits(count: number) {
    await repeat(count, () => visitForm(page))
    await pause(page)
    return measureHeap(session)
  }

  await app.signIn('driver')
  await page.goto(`/#${ORDER_LIST}`)
  const third = await heapAfterVisits(3)
  const last = await heapAfterVisits(27)
  reportGrowth('Heap growth, 3rd to 30th visit of the pick-up form', third.all, last.all)
  reportGrowth('The same without compiled code', third.all - third.code, last.all - last.code)
})
