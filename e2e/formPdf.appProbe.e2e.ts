/*
 * Opens a probe page that takes its input from the query, offers a sheet of PDF actions and writes
 * its result as JSON into an output element. The tests vary one part of the query at a time,
 * answer the sheet and then compare the toast, the output and the call that sends the file.
 */
import { orderNumber } from '../sandbox/orders/seed.ts'
import type { App } from './support/app.ts'
import { expect, test } from './support/index.ts'
import { answerDialog, dialog, tap } from './support/screen.ts'

const SEND = 'POST /im/order/form-pdf/send'
/**
 * The defaults allow sending once the user is entitled to it. The spaces around the file name are
 * deliberate: the output keeps them, while the name sent to the chat is trimmed.
 */
const form = { formType: 'pickup', status: '0', orderId: orderNumber(3), fileName: ' 取车单.pdf ' }

const outcome = (app: App) => app.page.locator('output')

async function start(app: App, query: Record<string, string>, control = 'Share') {
  // URLSearchParams writes a space as "+", which decodeURIComponent would leave as a plus. A real
  // plus is already encoded as %2B, so the replacement touches only spaces.
  await app.openAs('manager', `/formPdf?${new URLSearchParams({ ...form, ...query })}`.replaceAll('+', '%20'))
  await tap(app, control)
}

test('sending is offered only where the form, the user and the order allow it', async ({ app }) => {
  // The last two cases repeat the first with one value changed, so the status or the order alone
  // must be what withdraws the offer.
  const cases: [Record<string, string>, boolean][] = [
    [{ isDispatcher: '1' }, true],
    [{ permission: 'system:message:groupPdf:send' }, true],
    [{}, false],
    [{ isDispatcher: '1', status: '3' }, false],
    [{ isDispatcher: '1', orderId: orderNumber(2) }, false],
  ]
  for (const [query, isOffered] of cases) {
    await start(app, query)
    const entries = ['预览PDF', '下载PDF', ...(isOffered ? ['发送至群聊'] : [])]
    await expect(dialog(app)).toHaveAccessibleName(entries.join(' / '))
  }
  // The sheet of the last case is still open. Its last button leaves an output that describes the
  // file and reports no action.
  await dialog(app).getByRole('button').last().click()
  await expect(outcome(app)).toHaveText('{"fileName":" 取车单.pdf ","fileSize":13.6,"fileObject":{}}')

  await start(app, { fileName: '' })
  await expect(outcome(app)).toHaveText('{"fileName":"","fileSize":13.6,"fileObject":{}}')
})

test('the PDF is uploaded and posted, unless the chat has gone meanwhile', async ({ app, office }) => {
  const pickUps = await office.rows<{ id: number; orderId: string }>('order-pick-up')
  const formId = String(pickUps.find(({ orderId }) => orderId === form.orderId)?.id)
  await start(app, { isDispatcher: '1', formId })
  await expect(dialog(app)).toBeVisible()
  // Set up only once the sheet is open, so that this single empty answer cannot be used up by a
  // request made while opening it.
  await app.fail('GET /im/conversations/order/*', { body: { code: 0, data: null } }, { times: 1 })
  await answerDialog(app, '发送至群聊')
  await app.expectToast('当前订单暂无关联群聊')
  await expect(outcome(app)).toContainText('"sharedToGroup":false')

  await tap(app, 'Share')
  await answerDialog(app, '发送至群聊')
  await app.expectToast('PDF 已发送至订单关联群聊')
  const fileUrl = expect.stringContaining('/files/im/')
  const { body } = await app.lastCall(SEND)
  // An exact body: the name is trimmed and the size is a whole number. 14 is both 13.6 rounded and
  // the length of the text fetched below.
  expect(body).toEqual({
    formType: 'pickup',
    formId,
    fileUrl,
    fileName: '取车单.pdf',
    fileSize: 14,
    fileType: 'pdf',
  })
  // Reads the stored file back by its address, so a call with the right fields but a broken upload
  // would still fail here.
  expect(await (await fetch(String(body.fileUrl))).text()).toBe('%PDF-1.4 probe')
})

test('a file in memory is downloaded, and one known by its path is not', async ({ app, page }) => {
  await start(app, { fileName: 'pickup.pdf' })
  // The wait for the download has to start before the tap, or a quick download could be missed.
  const [download] = await Promise.all([page.waitForEvent('download'), answerDialog(app, '下载PDF')])
  expect(download.suggestedFilename()).toBe('pickup.pdf')
  await app.expectToast('PDF 下载已开始')

  await start(app, { onDisk: '1' })
  await answerDialog(app, '下载PDF')
  await app.expectToast('PDF 文件准备失败')
  await expect(outcome(app)).not.toContainText('downloaded')
})

test('a preview moves the page to its address, but never to a script', async ({ app, page }) => {
  await start(app, { previewUrl: 'javascript:void(0)' }, 'Preview')
  await app.expectToast('预览PDF失败')
  await expect(outcome(app)).toContainText('"previewed":false')

  // Here the preview is reached through the Share sheet, whereas the refused address above was
  // opened with the page's own Preview control.
  await start(app, { previewUrl: '/__blank' })
  await answerDialog(app, '预览PDF')
  await expect(page).toHaveURL(/\/__blank$/)
})
