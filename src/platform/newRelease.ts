import { showModal } from './feedback'
import { platformText } from './texts'

/** Some files outlive a release, such as Vue's own; the app's script changes with each of its files. */
async function hasNewRelease() {
  const scripts = [...document.querySelectorAll<HTMLScriptElement>('script[type=module][src]')]
  const page = await (await fetch(location.pathname, { cache: 'no-store' })).text()
  return page.includes('id="app"') && scripts.some(({ src }) => !page.includes(new URL(src).pathname))
}

async function offerToReload() {
  // Without a network there is nothing to offer.
  const isReplaced = await hasNewRelease().catch(() => false)
  if (isReplaced && (await showModal({ content: platformText('newRelease') }))) location.reload()
  watchForNewRelease()
}

/** A new release takes away the files that an open tab would load next. Asks once, however many are missed together. */
export const watchForNewRelease = () =>
  window.addEventListener('vite:preloadError', () => void offerToReload(), { once: true })
