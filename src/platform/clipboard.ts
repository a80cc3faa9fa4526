import { chooseSide } from './runtime'

const writer = chooseSide<(text: string | Promise<string>) => Promise<void>>({
  browser: () => async (text) => {
    // Firefox has had such items since version 127, and takes a text after a wait too.
    if (typeof text === 'string' || !('ClipboardItem' in window))
      return navigator.clipboard.writeText(await text)
    const content = text.then((plain) => new Blob([plain], { type: 'text/plain' }))
    await navigator.clipboard.write([new ClipboardItem({ 'text/plain': content })])
  },
  async native() {
    const { Clipboard } = await import('@capacitor/clipboard')
    return async (text) => Clipboard.write({ string: await text })
  },
})

/** Hand over a text that has to be asked for as a promise, within the tap: Safari copies nothing after a wait. */
export async function copyText(text: string | Promise<string>) {
  const write = await writer()
  await write(text)
}
