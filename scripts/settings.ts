/**
 * What the app takes from `.env` and the environment, where other APP_ variables may be secrets: whatever passes is in
 * a script that anybody can read. `.env.example` explains each.
 */
export const settingNames = [
  'APP_BASE_URL',
  'APP_SERVER_HOST',
  'APP_WS_HOST',
  'APP_DEFAULT_TENANT_ID',
  'APP_TENANT_ID',
  'APP_PUSH_CHANNEL',
  'APP_STORE_ENDPOINT_LABEL',
  'APP_STORE_PUBLIC_DOMAIN',
  'APP_STORE_THUMBNAIL_HOSTS',
  'APP_WEB_FORM_BASE_URL',
  'APP_PRIVACY_URL',
  'APP_SITE_URL',
  'APP_DOCS_URL',
  'APP_RIGHTS_NOTICE',
  'APP_CONTACT_EMAIL',
  'APP_CONTACT_PHONE',
  'APP_WEB_MAP_SCRIPT_URL',
  'APP_WEB_MAP_KEY',
  'APP_CHINA_MAP_BASE_URL',
  'APP_CHINA_MAP_KEY',
  'APP_FEATURE_IM',
  'APP_FEATURE_CONTACTS',
  'APP_FEATURE_LEGACY_FINANCE_FORMS',
  'APP_FEATURE_LEGACY_EXTRA_FORMS',
  'APP_FEATURE_PROMOTION',
  'APP_FEATURE_ACCIDENT_ADVANCED',
]

/** Empty counts as not set: the tests hold for the defaults, whatever this computer sets. */
export const blankSettings = Object.fromEntries(settingNames.map((name) => [name, '']))
