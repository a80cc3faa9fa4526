import { API_ROOT } from './core/api.ts'

const switches = [
  'IM',
  'CONTACTS',
  'LEGACY_FINANCE_FORMS',
  'LEGACY_EXTRA_FORMS',
  'PROMOTION',
  'ACCIDENT_ADVANCED',
]

/** The build settings that point the app at the back office at `origin`, and at nothing outside it. */
export function sandboxSettings(origin: string, { switchesOn }: { switchesOn: boolean }) {
  return {
    APP_BASE_URL: origin + API_ROOT,
    APP_WS_HOST: new URL(origin).host,
    APP_DEFAULT_TENANT_ID: '1',
    APP_WEB_FORM_BASE_URL: `${origin}/web-forms`,
    APP_PRIVACY_URL: `${origin}/privacy`,
    APP_WEB_MAP_SCRIPT_URL: `${origin}/web-map/api.js`,
    APP_WEB_MAP_KEY: 'sandbox-web-map',
    APP_CHINA_MAP_BASE_URL: `${origin}/china-map`,
    APP_CHINA_MAP_KEY: 'sandbox-china-map',
    ...Object.fromEntries(switches.map((name) => [`APP_FEATURE_${name}`, switchesOn ? 'on' : 'off'])),
  }
}
