/*
 * Mounts small templates with the real plugins and directives, and checks how they answer to
 * rights and taps. Rights come from the source given to `setPermissionSource`, so a test that
 * depends on them sets its own first.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { setPermissionSource } from '@/utils/permission'
import { plugins } from '.'
import { auth } from './auth'
import { directives } from './directives'

const draw = (template: string, state: object = {}) =>
  mount({ template, setup: () => state }, { global: { plugins: [directives, plugins] } })

test('$canAction follows a refresh of rights; v-permission decides once and survives patching', async () => {
  const rights = reactive({ roles: [], menuIds: [], permissions: ['system:order:update'] })
  setPermissionSource(() => rights)
  const page = draw(`<div>
    <i v-if="$canAction('car.view')">cars</i>
    <b v-permission="'car.view'">fleet</b>
    <b v-permission="['system:order:edit']">edit</b>
  </div>`)
  // An element refused by the directive stays in the document, so it has to be left out by its
  // `hidden` attribute.
  const shown = () => page.findAll('i, b:not([hidden])').map((element) => element.text())
  expect(shown()).toEqual(['edit'])
  // Swaps the rights completely. `fleet` stays hidden and `edit` stays shown, because the
  // directive has already decided, while the `v-if` is worked out again.
  rights.permissions = ['car:manager:query']
  await nextTick()
  expect(shown()).toEqual(['cars', 'edit'])
})

test('v-debounce runs once for a burst of taps, and never after its element has gone', async () => {
  vi.useFakeTimers()
  const locate = vi.fn()
  const button = draw('<button v-debounce:click="locate" />', { locate })
  await button.trigger('click')
  await button.trigger('click')
  vi.runAllTimers()
  // This tap's timer is still pending at the unmount, which has to cancel it; the one call counted
  // comes from the first two taps.
  await button.trigger('click')
  button.unmount()
  vi.runAllTimers().useRealTimers()
  expect(locate).toHaveBeenCalledOnce()
})

test('$auth gives an administrator every role but no permission string', () => {
  setPermissionSource(() => ({ roles: ['admin'], permissions: ['a'], menuIds: [] }))
  // The empty role is refused before the administrator's rule is even asked.
  expect([auth.hasRole('driver'), auth.hasRole(''), auth.hasPermi('b')]).toEqual([true, false, false])
  expect([auth.hasPermiOr(['a', 'b']), auth.hasPermiAnd(['a', 'b'])]).toEqual([true, false])
})
