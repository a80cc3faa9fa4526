import { createFeatureFlags } from '@/domain/featureFlags'

// Every setting is listed in scripts/settings.ts and explained in .env.example. An empty one counts as not set.
const env: Record<string, string | undefined> = import.meta.env

const serverHost = env.APP_SERVER_HOST || (import.meta.env.PROD ? 'api.mivoland.example' : '127.0.0.1')
// A path alone names the host that serves the web build.
const apiRoot = new URL(env.APP_BASE_URL || `http://${serverHost}:38080/admin-api`, location.href)
const privacyUrl = env.APP_PRIVACY_URL || 'https://mivoland.example/privacy'

export const appConfig = {
  baseUrl: apiRoot.href.replace(/\/+$/, ''),
  wsHost: env.APP_WS_HOST || apiRoot.host,
  defaultTenantId: env.APP_DEFAULT_TENANT_ID || env.APP_TENANT_ID || '1',
  pushChannel: env.APP_PUSH_CHANNEL || 'fcm',
  webFormBaseUrl: env.APP_WEB_FORM_BASE_URL || apiRoot.origin,
  privacyUrl,
  appInfo: {
    name: 'Mivoland',
    version: '1.2.0',
    logo: '/static/logo.png',
    site_url: env.APP_SITE_URL || 'https://mivoland.example',
    docs_url: env.APP_DOCS_URL || 'https://docs.mivoland.example',
    rightsNotice: env.APP_RIGHTS_NOTICE || '© Mivoland. All rights reserved.',
    agreements: [
      { title: '隐私政策', url: privacyUrl },
      { title: '用户服务协议', url: privacyUrl },
    ],
  },
  contact: {
    email: env.APP_CONTACT_EMAIL || 'support@mivoland.example',
    phone: env.APP_CONTACT_PHONE || '03-0000-0000',
  },
  webMap: {
    scriptUrl: env.APP_WEB_MAP_SCRIPT_URL || 'https://maps.googleapis.com/maps/api/js',
    key: env.APP_WEB_MAP_KEY || '',
  },
  chinaMap: {
    baseUrl: env.APP_CHINA_MAP_BASE_URL || 'https://apis.map.qq.com',
    key: env.APP_CHINA_MAP_KEY || '',
  },
}

export const featureFlags = createFeatureFlags(env)
