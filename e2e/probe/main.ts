// The page runtime alone, with one page that reports its hooks, so that journeys can watch them in a browser.
import { createApp } from 'vue'
import { PageStack, registerPages } from '@/platform/pages'

registerPages({
  entry: '/probe',
  defaults: { enablePullDownRefresh: true },
  routes: new Map([['/probe', {}]]),
  loaders: { '/probe': () => import('./ProbePage.vue') },
  translate: (key) => key,
})
createApp(PageStack).mount('#app')
