import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { h, toHandlers } from 'vue'
import { useLongPress } from './useLongPress'

enableAutoUnmount(afterEach)
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.runAllTimers().useRealTimers())

/** A number is a wait; "pointermove 11" is that far to the right of the press. */
it.each<[string, (string | number)[], string[]]>([
  ['a tap', ['pointerdown', 349, 'pointerup', 'click', 1000], ['tap']],
  ['a trembling press', ['pointerdown', 'pointermove 10', 350, 'pointerup', 'click'], ['press']],
  ['a slide', ['pointerdown', 'pointermove 11', 350, 'pointerup'], []],
  ['a scroll', ['pointerdown', 100, 'pointercancel', 350], []],
  ['a press on Android', ['pointerdown', 400, 'contextmenu', 2000, 'pointerup', 'click'], ['press']],
  ['a right click', ['contextmenu'], ['press']],
  [
    'a tap after a press that made no click',
    ['pointerdown', 350, 'pointerup', 'pointerdown', 'pointerup', 'click'],
    ['press', 'tap'],
  ],
  [
    'a key after a press that made no click',
    ['pointerdown', 350, 'pointerup', 450, 'click'],
    ['press', 'tap'],
  ],
])('tells %s', (_, steps, expected) => {
  const heard: string[] = []
  function setup() {
    const listeners = useLongPress(() => heard.push('press'))
    return () => h('button', { ...toHandlers(listeners), onClick: () => heard.push('tap') })
  }
  const { element } = mount({ setup }, { attachTo: document.body })
  for (const step of steps) {
    if (typeof step === 'number') vi.advanceTimersByTime(step)
    else {
      const [type = '', x = 0] = step.split(' ')
      element.dispatchEvent(new PointerEvent(type, { bubbles: true, isPrimary: true, clientX: Number(x) }))
    }
  }
  expect(heard).toEqual(expected)
})
