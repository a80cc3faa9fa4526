/**
 * The address when it is an absolute http(s) one of another origin than the app's; else nothing. With a `server`, it
 * must also be on that one's host.
 */
export function frameAddress(src: string, ownOrigin: string, server?: string): string {
  if (!/^https?:\/\//i.test(src)) return ''
  try {
    const { origin, host, href } = new URL(src)
    const isElsewhere = server !== undefined && host !== new URL(server).host
    return origin === ownOrigin || isElsewhere ? '' : href
  } catch {
    // Not an address at all.
    return ''
  }
}
