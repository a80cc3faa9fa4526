import type { Locator } from '@playwright/test'

const KEY_MS = 35

/** Enters a text as a person does: taps the field, takes back each character that stands there, and types. */
export async function retype(field: Locator, text: string) {
  const { keyboard } = field.page()
  await field.click()
  await keyboard.press('ControlOrMeta+End')
  const { length } = [...(await field.inputValue())]
  for (let key = 0; key < length; key++) await keyboard.press('Backspace', { delay: KEY_MS })
  await keyboard.type(text, { delay: KEY_MS })
}
