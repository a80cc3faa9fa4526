interface FileInputOptions {
  accept?: string
  multiple?: boolean
  /** Straight to the rear camera. */
  capture?: boolean
}

/** The browser's file chooser; resolves no files when the user backs out. */
export function openFileInput({ accept = '', multiple = false, capture }: FileInputOptions): Promise<File[]> {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple, hidden: true })
  if (capture) input.setAttribute('capture', 'environment')
  // Safari reports no change on an input that is outside the document.
  document.body.append(input)
  return new Promise<File[]>((resolve) => {
    input.addEventListener('change', () => resolve([...(input.files ?? [])]))
    input.addEventListener('cancel', () => resolve([]))
    input.click()
  }).finally(() => input.remove())
}
