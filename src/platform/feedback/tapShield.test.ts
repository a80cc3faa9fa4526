import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import TapShield from './TapShield.vue'

/** Taps at 1000 and again in the same place, where the next button is drawn at 1600. */
async function tapTwice(again: number) {
  const host = document.createElement('div')
  host.innerHTML = '<button>1</button><button>2</button>'
  document.body.replaceChildren(host)
  document.elementsFromPoint = () => [...host.children].slice(0, 1)
  const wrapper = mount(TapShield)
  const heard: (string | null | undefined)[] = []
  host.addEventListener('click', () => {
    heard.push(host.firstElementChild?.textContent)
    host.firstElementChild?.remove()
  })
  for (const timeStamp of [1000, again]) {
    for (const type of ['pointerdown', 'mousedown', 'click']) {
      const event = new MouseEvent(type, { bubbles: true, cancelable: true, detail: 1 })
      Object.defineProperties(event, {
        timeStamp: { value: timeStamp },
        isPrimary: { value: true },
        pointerType: { value: 'touch' },
      })
      host.firstElementChild?.dispatchEvent(event)
    }
    const now = vi.spyOn(performance, 'now').mockReturnValue(1600)
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame)
    now.mockRestore()
  }
  wrapper.unmount()
  return heard
}

it('goes by when a finger came down, not by when a busy phone told of it', async () => {
  expect(await tapTwice(1150)).toEqual(['1'])
  expect(await tapTwice(2100)).toEqual(['1', '2'])
})
