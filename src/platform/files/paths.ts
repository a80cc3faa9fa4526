/** The app's own documents: they outlive a restart. */
export const DOCUMENTS = '_doc/'
/** Scratch files: whoever makes one removes it. */
export const TEMPORARY = '_tmp/'

/** A file on this device, as opposed to a web, data or bundled address. */
export const isLocalFile = (path: string) =>
  /^(\/?_(doc|tmp)\/|file:|content:|\/(data|storage|var|private)\/)/i.test(path)

/** "file:///_doc/a" and "/_doc/a" both name "_doc/a". */
export const normalizePath = (path: string) => path.replace(/^(file:\/\/)?\/?(?=_(doc|tmp)\/)/i, '')

/** The last segment of a path or an address, without its query. */
export const baseName = (path: string) => path.replace(/\?.*/s, '').split(/[/\\]/).at(-1) ?? ''

/** With its closing slash. */
export const folderOf = (path: string) => path.slice(0, path.lastIndexOf('/') + 1)

/** The time and six random characters. */
export const uniqueName = () => `${Date.now()}_${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`

/** A fresh temporary path that ends like `fileName`. */
export function tempPath(fileName: string): string {
  const extension = /\.[a-z0-9]{1,10}$/i.exec(fileName)?.[0] ?? ''
  return TEMPORARY + uniqueName() + extension.toLowerCase()
}
