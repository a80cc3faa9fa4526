import { chooseSide } from './runtime'

const writer = chooseSide<(text: string) => Promise<void>>({
  browser: () => (text) => navigator.clipboard.writeText(text),
  async native() {
    const { Clipboard } = await import('@capacitor/clipboard')
    return (string) => Clipboard.write({ string })
  },
})

export async function copyText(text: string) {
  const write = await writer()
  await write(text)
}
