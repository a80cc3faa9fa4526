import { appConfig } from '@/config'

interface Needs {
  /** The library behind nearby places and search. */
  places?: boolean
}

/** The scripts that have yet to arrive, by address. */
const awaited = new Map<string, Set<HTMLScriptElement>>()

const isPresent = ({ places }: Needs) =>
  typeof google !== 'undefined' && Boolean(places ? google.maps?.places : google.maps?.Map)

function scriptAddress({ places }: Needs) {
  const { scriptUrl, key } = appConfig.webMap
  const query = { key, ...(places && { libraries: 'places' }), language: 'zh-CN', region: 'JP' }
  return `${scriptUrl}${scriptUrl.includes('?') ? '&' : '?'}${new URLSearchParams(query)}`
}

const addScript = (src: string) =>
  new Promise<void>((resolve, reject) => {
    const scripts = awaited.get(src) ?? new Set()
    awaited.set(src, scripts)
    // A browser does not send a request twice that is still unanswered, so a second try differs in its address.
    const address = scripts.size > 0 ? `${src}&_=${Date.now()}` : src
    const script = Object.assign(document.createElement('script'), { src: address, async: true })
    script.onload = () => {
      resolve()
      scripts.delete(script)
      // The first to arrive serves all. Moved to another document, the others do not run.
      for (const other of scripts) {
        new Document().adoptNode(other)
        other.dispatchEvent(new Event('load'))
      }
    }
    script.onerror = () => {
      scripts.delete(script)
      script.remove()
      reject(new Error('Google Maps script load failed'))
    }
    scripts.add(script)
    document.head.append(script)
  })

/** Loads the map service's script on first use. The next page tries again, also while an earlier load hangs. */
export async function ensureGoogle(needs: Needs = {}): Promise<void> {
  if (isPresent(needs)) return
  await addScript(scriptAddress(needs))
  if (!isPresent(needs)) throw new Error('Google Maps unavailable')
}
