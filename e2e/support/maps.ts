import type { Page } from '@playwright/test'

export const MAP_SCRIPT = 'GET /web-map/api.js'

/** Resolves once the phone has answered the page's next request for its position. */
export const nextFix = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        const ask = navigator.geolocation.getCurrentPosition.bind(navigator.geolocation)
        navigator.geolocation.getCurrentPosition = (onFix) => ask((fix) => resolve(onFix(fix)))
      }),
  )
