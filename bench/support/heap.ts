import type { CDPSession, Page } from '@playwright/test'
import { repeat, report } from './results.ts'
import { pause } from './stopwatch.ts'

interface Snapshot {
  snapshot: { meta: { node_fields: string[]; node_types: [string[]] } }
  nodes: number[]
}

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

const growth = (from: number, to: number) => (to / from - 1) * 100

/** The engine compiles functions as they get hot, which is no leak, so the budget leaves their code out. */
export async function reportHeapGrowth(page: Page, screen: string, visit: () => Promise<unknown>) {
  const session = await page.context().newCDPSession(page)
  async function heapAfterVisits(count: number) {
    await repeat(count, visit)
    await pause(page)
    return measureHeap(session)
  }

  const third = await heapAfterVisits(3)
  const last = await heapAfterVisits(27)
  const [from, to] = [third.all - third.code, last.all - last.code]
  report({
    work: `Heap, 3rd to 30th visit of ${screen}`,
    value: growth(from, to),
    budget: 10,
    unit: '%',
    detail: `${from.toFixed(2)} to ${to.toFixed(2)} MB; ${growth(third.all, last.all).toFixed(1)} % with compiled code`,
  })
}
