/*
 * Serves two small static HTML pages, both built by webPage from a title and one paragraph. They
 * are registered on the underlying app and not through the api helpers, so no access rule is named
 * for them.
 */
import type { Api } from '../core/api.ts'

const webPage = (title: string, text: string) =>
  `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">` +
  `<title>${title}</title><body style="font-family: sans-serif; padding: 16px"><h1>${title}</h1><p>${text}</p>`

/** The two pages on the firm's own site that the app links to. */
export function webPageRoutes({ app }: Api) {
  app.get('/privacy', (c) =>
    c.html(
      webPage('Privacy policy', 'This back office keeps its data in memory and forgets it when it stops.'),
    ),
  )
  app.get('/web-forms/', (c) =>
    c.html(
      webPage(
        'Web forms',
        "The page that makes a record's PDF is hosted by the server, not by this back office.",
      ),
    ),
  )
}
