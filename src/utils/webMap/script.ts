import { appConfig } from '@/config'

interface Needs {
  /** The library behind nearby places and search. */
  places?: boolean
}

const loadsUnderWay = new Map<string, Promise<void>>()

const isPresent = ({ places }: Needs) =>
  typeof google !== 'undefined' && Boolean(places ? google.maps?.places : google.maps?.Map)

function scriptAddress({ places }: Needs) {
  const { scriptUrl, key } = appConfig.webMap
  const query = { key, ...(places && { libraries: 'places' }), language: 'zh-CN', region: 'JP' }
  return `${scriptUrl}${scriptUrl.includes('?') ? '&' : '?'}${new URLSearchParams(query)}`
}

const addScript = (src: string) =>
  new Promise<void>((resolve, reject) => {
    const script = Object.assign(document.createElement('script'), { src, async: true })
    script.onload = () => resolve()
    script.onerror = () => {
      script.remove()
      reject(new Error('Google Maps script load failed'))
    }
    document.head.append(script)
  })

/** Loads the map service's script on first use. A failure is not remembered: the next page tries again. */
export async function ensureGoogle(needs: Needs = {}): Promise<void> {
  if (isPresent(needs)) return
  const address = scriptAddress(needs)
  const load = loadsUnderWay.get(address) ?? addScript(address).finally(() => loadsUnderWay.delete(address))
  loadsUnderWay.set(address, load)
  await load
  if (!isPresent(needs)) throw new Error('Google Maps unavailable')
}
