import './styles/index.css'
import './permission'
import { createApp, type Component } from 'vue'
import App from './App.vue'
import { resolveAppLocale, setLocale, t } from './locales'
import LoginPage from './pages/login.vue'
import { pageTable } from './pageTable'
import { registerPages } from './platform/pages'
import { loadStorage } from './platform/storage'
import { getSystemLanguage } from './platform/system'
import { plugins } from './plugins'
import { directives } from './plugins/directives'
import { print } from './plugins/print'
import { texts } from './plugins/texts'
import { startShell } from './shell'
import { installStore } from './store'
import { onSignedOutElsewhere, secretKeys } from './utils/auth'

const pageFiles = import.meta.glob<{ default: Component }>([
  './pages/**/*.vue',
  '!**/parts/**',
  '!./pages/login.vue',
])
const loaders = {
  ...Object.fromEntries(
    Object.entries(pageFiles).map(([file, load]) => [file.slice(1, -'.vue'.length), load]),
  ),
  // Every launch begins there, so it comes with this script.
  [pageTable.entry]: () => Promise.resolve({ default: LoginPage }),
}

async function start() {
  await loadStorage(secretKeys)
  // A new launch keeps the drafts and nothing of the user, and passes the guard on to the login page.
  onSignedOutElsewhere(() => location.reload())
  setLocale(resolveAppLocale(getSystemLanguage()))
  registerPages({ ...pageTable, loaders, translate: t })

  createApp(App).use(installStore).use(directives).use(plugins).use(print).use(texts).mount('#app')
  startShell()
}

void start()
