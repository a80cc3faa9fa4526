// The page runtime without the app, and pages that let journeys watch in a browser what no screen shows.
import '@/styles/index.css'
import { createApp, h } from 'vue'
import FeedbackHost from '@/platform/feedback/FeedbackHost.vue'
import { PageStack, registerPages } from '@/platform/pages'
import { loadStorage } from '@/platform/storage'
import { print } from '@/plugins/print'
import { texts } from '@/plugins/texts'

const loaders = {
  '/probe': () => import('./ProbePage.vue'),
  '/documents': () => import('./DocumentsPage.vue'),
  '/formPdf': () => import('./FormPdfPage.vue'),
  '/photos': () => import('./PhotosPage.vue'),
  '/opener': () => import('./OpenerPage.vue'),
  '/place': () => import('@/pages/common/chooseLocation.vue'),
}

await loadStorage([])
registerPages({
  entry: '/probe',
  defaults: { enablePullDownRefresh: true },
  routes: new Map(Object.keys(loaders).map((path) => [path, {}])),
  loaders,
  translate: (key) => key,
})
createApp(() => [h(PageStack), h(FeedbackHost)])
  .use(texts)
  .use(print)
  .mount('#app')
