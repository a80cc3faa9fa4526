import type { Request } from '@playwright/test'
import { createSandbox } from '../../sandbox/app.ts'
import type { App } from '../support/app.ts'
import { INJECTED } from './hostile.ts'

/** What the back office serves; a parameter stands for one segment, unless it is a file's key. */
const endpoints = createSandbox('http://office')
  .routes.filter(({ method }) => method !== 'ALL')
  .map(({ method, path }) => {
    const shape = path.replace(/:\w+\{\.\+\}|\*/g, '.+').replace(/:\w+(\{[^}]*\})?/g, '[^/]+')
    return new RegExp(`^${method} ${shape}$`)
  })

const APP_FILE = /^\/($|assets\/|static\/|favicon|__blank)/
const WAITING = '[data-loading], [data-top] .vy-loading:not(.is-compact)'
/** For what waits on the phone rather than on the server, such as a position or a file. */
const PATIENCE_MS = 10_000

/** Opens addresses in a running app and says what is wrong with the outcome. */
export class Inspector {
  private readonly sent: Request[] = []

  constructor(
    private readonly app: App,
    private readonly officeOrigin: string,
  ) {
    app.page.on('request', (request) => {
      if (request.url().startsWith('http') && request.method() !== 'OPTIONS') this.sent.push(request)
    })
  }

  /** As a typed address does, which is far quicker than a cold start. Resolves with the route drawn. */
  launch(address: string) {
    return this.app.page.evaluate(async (hash) => {
      const top = () => document.querySelector<HTMLElement>('[data-page][data-top]')
      const left = top()
      history.replaceState(null, '', hash)
      dispatchEvent(new PopStateEvent('popstate'))
      while (!top() || top() === left) await new Promise(requestAnimationFrame)
      return top()?.dataset.page
    }, `#${address}`)
  }

  private isStray(request: Request) {
    const { origin, pathname, searchParams } = new URL(request.url())
    if (origin === new URL(this.app.page.url()).origin) return !APP_FILE.test(pathname)
    const isServed = endpoints.some((endpoint) => endpoint.test(`${request.method()} ${pathname}`))
    return origin !== this.officeOrigin || !isServed || searchParams.has(INJECTED)
  }

  /** Everything that has gone wrong since the last look. */
  async findProblems(patience = PATIENCE_MS) {
    const { page, errors } = this.app
    await this.app.settle()
    const look = () => page.evaluate(readScreen, { mark: INJECTED, waiting: WAITING })
    const deadline = Date.now() + patience
    let screen = await look()
    while (screen.isWaiting && Date.now() < deadline) screen = await this.app.settle().then(look)

    const { texts, hasMarkup, isWaiting } = screen
    const junk = texts.filter((text) => /undefined|null|NaN|\[object |Invalid Date/.test(text))
    const strays = this.sent.splice(0).filter((request) => this.isStray(request))
    return [
      ...errors.splice(0).map((error) => `uncaught: ${error}`),
      ...(isWaiting ? ['still loading'] : []),
      ...(hasMarkup ? ['markup from the query was drawn'] : []),
      ...junk.map((text) => `on screen: ${text}`),
      ...strays.map((request) => `stray request: ${request.method()} ${request.url()}`),
    ]
  }
}

function readScreen({ mark, waiting }: { mark: string; waiting: string }) {
  const fields = document.querySelectorAll<HTMLInputElement>('input:not([type=radio]), textarea')
  const labelled = document.querySelectorAll('[aria-label], [alt], [placeholder]')
  const labels = [...labelled].flatMap((element) =>
    ['aria-label', 'alt', 'placeholder'].map((name) => element.getAttribute(name) ?? ''),
  )
  const lines = document.body.innerText.split('\n')
  return {
    texts: [document.title, ...lines, ...[...fields].map(({ value }) => value), ...labels],
    hasMarkup: document.querySelector(`[${mark}]`) !== null,
    isWaiting: document.querySelector(waiting) !== null,
  }
}
