/** The address when it is an absolute http(s) one of another origin than the app's; else nothing. */
export function frameAddress(src: string, ownOrigin: string): string {
  if (!/^https?:\/\//i.test(src)) return ''
  try {
    const { origin, href } = new URL(src)
    return origin === ownOrigin ? '' : href
  } catch {
    // Not an address at all.
    return ''
  }
}
