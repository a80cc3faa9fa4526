/*
 * Turns table rows into a PDF by having the component draw them twice: first on one long sheet,
 * where the heights are measured, then as the pages worked out from those heights, which are
 * rendered to a file. The `task` ref carries both stages to the template, and its `pages` tells
 * them apart. A newer call overtakes a running one, which then fails at its next checkpoint and
 * leaves the shared mask, timer and task to its successor.
 */
import { nextTick, shallowRef, useTemplateRef } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { resolvePdfOutputFileName, type PdfNaming } from '@/domain/pdf/fileName'
import { paginate } from '@/domain/pdf/paging'
import type { PdfImageSource } from '@/domain/pdf/photos'
import type { PdfRow } from '@/domain/pdf/row'
import { contractRows, normalizePdfTableData, type TableRow } from '@/domain/pdf/table'
import { sumOf } from '@/domain/values'
import { tr } from '@/locales'
import { hideLoading, showLoading } from '@/platform/feedback'
import { A4, waitForImagesLoaded } from '@/platform/pdf'
import { preparePdfTableImages } from '@/utils/pdf/photos'
import { sheetsToPdf } from '@/utils/pdf/render'
import { savePdfAsFile } from '@/utils/pdf/save'
import { sanitizeHtml } from '@/utils/sanitizeHtml'

export type PreparedRow = TableRow<PdfImageSource>

export interface PdfHead {
  title: string
  time: string
  name: string
}

interface Task {
  head: PdfHead
  rows: PreparedRow[]
  /** Known once the rows have been measured. */
  pages?: PreparedRow[][]
}

/** The task has no time limit, but it does not hold the screen for longer than this. */
const MASK_LIMIT_MS = 60_000

const sanitize = async (row: TableRow) =>
  row.hasContent ? { ...row, value: await sanitizeHtml(row.value) } : row

const heightOf = (element: Element) => element.getBoundingClientRect().height

/** The rows were laid out on one long sheet; whatever else takes height there does so on a page too. */
function measurePages(layout: HTMLElement, rows: PreparedRow[]) {
  // The heights come in document order and travel beside `rows`, so the layout must mark one
  // element per row, in the same order.
  const heights = [...layout.querySelectorAll('[data-pdf-row]')].map(heightOf)
  const headHeight = sumOf([...layout.querySelectorAll('[data-pdf-head]')], heightOf)
  // What neither rows nor heads account for: a sheet 1000 high with heads of 100 and rows of 820
  // leaves a frame of 80.
  const frameHeight = heightOf(layout) - headHeight - sumOf(heights, Number)
  return paginate(rows, heights, { pageHeight: A4.height, frameHeight, headHeight })
}

/** One PDF at a time. The component draws `task` into the element `layout`. */
export function usePdfTask() {
  const task = shallowRef<Task>()
  const layout = useTemplateRef<HTMLElement>('layout')
  const latest = useLatest()
  let maskTimer: ReturnType<typeof setTimeout> | undefined

  function reset() {
    // A timer left from an earlier run would lift the mask of the next one too early.
    clearTimeout(maskTimer)
    hideLoading()
    task.value = undefined
  }

  async function compose(head: PdfHead, tableData: TableRow[], isCurrent: () => boolean) {
    // Every wait in `compose` goes through here, so an overtaken run throws before it can write
    // `task` again.
    async function step<Result>(work: Promise<Result>) {
      const result = await work
      if (!isCurrent()) throw new Error('Another PDF was started')
      return result
    }
    async function draw(next: Task) {
      task.value = next
      // The template ref points at the new drawing only after Vue has flushed the change.
      await step(nextTick())
      if (!layout.value) throw new Error('No PDF pages to print')
      return layout.value
    }

    const rows = await step(Promise.all(tableData.map(sanitize)).then(preparePdfTableImages))
    const longSheet = await draw({ head, rows })
    // An image that has not loaded may still lack its height, and the page breaks would be
    // computed from wrong numbers.
    await step(waitForImagesLoaded(longSheet))
    const printed = await draw({ head, rows, pages: measurePages(longSheet, rows) })
    return step(sheetsToPdf([...printed.children].filter((sheet) => sheet instanceof HTMLElement)))
  }

  /** Resolves when the PDF is composed; saving and sharing it go on, and report their own outcome. */
  async function initPdfCreateDom(
    title: string,
    time: string,
    name: string,
    rows: PdfRow[],
    contractHtml?: string | null,
    firstExtraRow?: PdfRow | null,
    secondExtraRow?: PdfRow | null,
    options?: PdfNaming | null,
  ) {
    // Taken before the reset, so that the earlier run already counts as overtaken when its
    // `finally` comes round.
    const isCurrent = latest.take()
    reset()
    showLoading(tr('生成PDF中...'))
    maskTimer = setTimeout(hideLoading, MASK_LIMIT_MS)
    try {
      const contract = contractRows(contractHtml, [firstExtraRow, secondExtraRow])
      const pdf = await compose(
        { title, time, name },
        [rows, contract].flatMap(normalizePdfTableData),
        isCurrent,
      )
      void savePdfAsFile(pdf, resolvePdfOutputFileName(title, time, options))
    } catch (error) {
      console.error('PDF print failed:', error)
      throw error
    } finally {
      if (isCurrent()) reset()
    }
  }

  return { task, initPdfCreateDom }
}
