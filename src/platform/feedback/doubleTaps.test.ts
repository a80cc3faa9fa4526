import { expect, it, vi } from 'vitest'
import { guardDoubleTaps } from './doubleTaps'

it('goes by when a finger was there, not by when a busy phone told of it', () => {
  document.body.innerHTML = '<button>1</button><button>2</button><button>3</button>'
  document.elementFromPoint = () => document.querySelector('button')
  const heard: (string | null)[] = []
  document.body.addEventListener('click', () => {
    const first = document.querySelector('button')
    heard.push(first?.textContent ?? null)
    first?.remove()
  })
  guardDoubleTaps()

  function tap(timeStamp: number) {
    for (const type of ['mousedown', 'click']) {
      const event = new MouseEvent(type, { bubbles: true, cancelable: true, detail: 1 })
      Object.defineProperty(event, 'timeStamp', { value: timeStamp })
      document.querySelector('button')?.dispatchEvent(event)
    }
  }

  tap(1000)
  // Only now does the phone get round to the taps that came meanwhile.
  vi.spyOn(performance, 'now').mockReturnValue(1600)
  tap(1150)
  tap(1550)
  expect(heard).toEqual(['1'])
  tap(2100)
  expect(heard).toEqual(['1', '2'])
})
