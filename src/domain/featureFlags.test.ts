/*
 * Tests which build values switch a feature on, and which routes and permission actions a
 * switched-off feature closes.
 */
import { expect, it } from 'vitest'
import { createFeatureFlags } from './featureFlags'

it.each([
  ['TRUE', true],
  ['On', true],
  ['1', true],
  [' 1', false],
  ['enabled', false],
  [undefined, false],
])('reads the build value %j as %s', (value, isOn) => {
  // Case does not matter, but the value is not trimmed, so " 1" leaves the feature off.
  expect(createFeatureFlags({ APP_FEATURE_IM: value }).isFeatureEnabled('im')).toBe(isOn)
})

it('closes the routes and actions of what is off, and contacts with messaging', () => {
  // Contacts also needs APP_FEATURE_IM, which is missing here, so its own "1" is not enough.
  const flags = createFeatureFlags({ APP_FEATURE_CONTACTS: '1', APP_FEATURE_LEGACY_EXTRA_FORMS: '1' })
  const routes = [
    'pages/message/chat?id=1',
    '/pages/contacts/index',
    '/pages/form/used/save',
    '/pages/order/index',
  ]
  expect(routes.map(flags.isHiddenFeatureRoute)).toEqual([true, true, false, false])
  const actions = ['contacts.view', 'form.returnInvoice.create', 'app:promotion:current', 'form.accident.add']
  expect(actions.map(flags.getDisabledFeatureForAction)).toEqual([
    'contacts',
    'legacyFinanceForms',
    'promotion',
    '',
  ])
})
