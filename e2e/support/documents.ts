import { drawPdf } from '../../sandbox/files/pdf.ts'
import type { App } from './app.ts'

/** Runs the steps that open the file chooser, and answers it with a small PDF under that name. */
export async function chooseDocument(app: App, open: () => Promise<unknown>, name: string) {
  const [chooser] = await Promise.all([app.page.waitForEvent('filechooser'), open()])
  await chooser.setFiles({ name, mimeType: 'application/pdf', buffer: Buffer.from(drawPdf(['Sample'])) })
}
