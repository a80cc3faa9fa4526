interface Feature {
  /** Build variables that must all be on. */
  variables: string[]
  /** Prefixes of the routes that are hidden and of the permission actions that are refused while it is off. */
  routes?: string[]
  actions?: string[]
}

const features = {
  im: { variables: ['APP_FEATURE_IM'], routes: ['/pages/message'], actions: ['message.'] },
  contacts: {
    variables: ['APP_FEATURE_CONTACTS', 'APP_FEATURE_IM'],
    routes: ['/pages/contacts'],
    actions: ['contacts.'],
  },
  legacyFinanceForms: {
    variables: ['APP_FEATURE_LEGACY_FINANCE_FORMS'],
    routes: ['/pages/form/voucher', '/pages/form/refund'],
    actions: ['form.voucher.', 'form.refund.', 'form.returnInvoice.'],
  },
  legacyExtraForms: {
    variables: ['APP_FEATURE_LEGACY_EXTRA_FORMS'],
    routes: ['/pages/form/used'],
    actions: ['form.used.'],
  },
  promotion: { variables: ['APP_FEATURE_PROMOTION'], actions: ['app:promotion:'] },
  accidentAdvanced: { variables: ['APP_FEATURE_ACCIDENT_ADVANCED'] },
} satisfies Record<string, Feature>

export type FeatureName = keyof typeof features

export interface FeatureFlags {
  isFeatureEnabled(name: FeatureName): boolean
  isHiddenFeatureRoute(path?: string): boolean
  /** The switched-off feature that refuses a permission action; empty when none does. */
  getDisabledFeatureForAction(action?: string): FeatureName | ''
}

/** The path without its query and with a leading "/"; empty stays empty. @public */
export function normalizeFeaturePath(url = ''): string {
  const [path = ''] = url.split('?')
  return !path || path.startsWith('/') ? path : `/${path}`
}

const isOn = (value: unknown) => /^(1|true|yes|on)$/i.test(String(value))
const hasPrefix = (text: string, prefixes: string[] = []) =>
  prefixes.some((prefix) => text.startsWith(prefix))

export function createFeatureFlags(env: Record<string, unknown>): FeatureFlags {
  const switchedOff = (Object.entries(features) as [FeatureName, Feature][]).filter(
    ([, { variables }]) => !variables.every((variable) => isOn(env[variable])),
  )
  return {
    isFeatureEnabled: (name) => Object.hasOwn(features, name) && !switchedOff.some(([off]) => off === name),
    isHiddenFeatureRoute: (path) =>
      switchedOff.some(([, { routes }]) => hasPrefix(normalizeFeaturePath(path), routes)),
    getDisabledFeatureForAction: (action = '') =>
      switchedOff.find(([, { actions }]) => hasPrefix(action, actions))?.[0] ?? '',
  }
}
