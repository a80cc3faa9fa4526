/*
 * Sends whole taps through the installed listeners and records which button's click gets past
 * them. A tap that counts removes its button, so the next one lies under the same finger at once.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { guardDoubleTaps } from './doubleTaps'

const heard: (string | null)[] = []
const uppermost = () => document.querySelector('button')

// The stub ignores the coordinates: whichever button is first counts as lying under the finger.
document.elementFromPoint = uppermost
document.body.addEventListener('click', () => {
  heard.push(uppermost()?.textContent ?? null)
  uppermost()?.remove()
})
guardDoubleTaps()

/** Each button gives way to the next one when it is tapped. */
beforeEach(() => {
  document.body.innerHTML = '<button>1</button><button>2</button><button>3</button>'
  heard.length = 0
})

// The listeners share their state across tests; a cancelled pointer clears the remembered tap and
// its timer.
afterEach(() => void window.dispatchEvent(new PointerEvent('pointercancel')))

function tap(timeStamp: number) {
  for (const type of ['pointerdown', 'pointerup', 'mousedown', 'click']) {
    const event = new PointerEvent(type, { bubbles: true, cancelable: true, detail: 1, pointerType: 'touch' })
    // An event's time is read-only, so it is defined anew on the event itself.
    Object.defineProperty(event, 'timeStamp', { value: timeStamp })
    uppermost()?.dispatchEvent(event)
  }
}

it('goes by when a finger was there, not by when a busy phone told of it', () => {
  tap(1000)
  // Only now does the phone get round to the taps that came meanwhile.
  vi.spyOn(performance, 'now').mockReturnValue(1600)
  tap(1150)
  tap(1550)
  expect(heard).toEqual(['1'])
  // Button 2 was first seen at 1600, so 1550 is too soon, while 2100 comes 500 ms later, past the
  // 400 required.
  tap(2100)
  expect(heard).toEqual(['1', '2'])
})

it('counts the tap that follows a swipe, whatever that has brought there', () => {
  tap(5000)
  vi.spyOn(performance, 'now').mockReturnValue(5100)
  tap(5200)
  expect(heard).toEqual(['1'])
  window.dispatchEvent(new PointerEvent('pointerdown', { clientX: 200 }))
  // The finger lifts 200 pixels away, which forgets the last tap; otherwise 5300, only 200 ms
  // after 5100, would go by.
  window.dispatchEvent(new PointerEvent('pointerup', { clientX: 0 }))
  tap(5300)
  expect(heard).toEqual(['1', '2'])
})
