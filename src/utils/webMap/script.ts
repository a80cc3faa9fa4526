import { appConfig } from '@/config'

interface Needs {
  /** The library behind nearby places and search. */
  places?: boolean
}

/** By address, what hands those who wait for a script over to a newer load of it. */
const underWay = new Map<string, (newer: Promise<void>) => void>()

const isPresent = ({ places }: Needs) =>
  typeof google !== 'undefined' && Boolean(places ? google.maps?.places : google.maps?.Map)

function scriptAddress({ places }: Needs) {
  const { scriptUrl, key } = appConfig.webMap
  const query = { key, ...(places && { libraries: 'places' }), language: 'zh-CN', region: 'JP' }
  return `${scriptUrl}${scriptUrl.includes('?') ? '&' : '?'}${new URLSearchParams(query)}`
}

function addScript(src: string) {
  const replaceEarlier = underWay.get(src)
  const load = new Promise<void>((resolve, reject) => {
    // A browser does not send a request twice that is still unanswered, so a second try differs in its address.
    const address = replaceEarlier ? `${src}&_=${Date.now()}` : src
    const script = Object.assign(document.createElement('script'), { src: address, async: true })
    script.onload = () => resolve()
    script.onerror = () => {
      script.remove()
      reject(new Error('Google Maps script load failed'))
    }
    document.head.append(script)
    underWay.set(src, (newer) => {
      // Moved to another document, it does not run should it arrive after all.
      new Document().adoptNode(script)
      resolve(newer)
    })
  }).finally(() => underWay.delete(src))
  replaceEarlier?.(load)
  return load
}

/** Loads the map service's script on first use. The next page tries again, also while an earlier load hangs. */
export async function ensureGoogle(needs: Needs = {}): Promise<void> {
  if (isPresent(needs)) return
  await addScript(scriptAddress(needs))
  if (!isPresent(needs)) throw new Error('Google Maps unavailable')
}
