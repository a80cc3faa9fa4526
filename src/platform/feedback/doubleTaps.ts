// The second tap of a double tap belongs to what the first one hit. Where something else has come in its place, be it
// the next row, a sheet that slides in or a bar that the keyboard has lifted, taps go by until it can have been seen.

const SEEN_AFTER_MS = 400
/** For what opens a panel, which another tap closes: only a real double tap goes by. */
const HARMLESS_AFTER_MS = 250
const HARMLESS = '[aria-expanded]'
const LOOK_EVERY_MS = 100
/** By then nobody is still tapping for an answer. */
const LONGEST_WAIT_MS = 60_000
const REACH_PX = 22
/** The rows of a list box count as one: a wheel is turned by tapping beside its middle again and again. */
const CONTROL = 'a, button, input, label, textarea, [role=listbox]'

interface Spot {
  x: number
  y: number
  tapped?: Element
  /** What lies there by now, and since when. */
  present?: Element
  since: number
}

let spot: Spot | undefined
let timer: ReturnType<typeof setInterval> | undefined
let isMouse = false
let goesBy = false
/** Where a finger came down, and on what. Its press is told once it is up again. */
let touched: { x: number; y: number; control?: Element } | undefined

const isNear = ({ clientX, clientY }: MouseEvent, { x, y }: { x: number; y: number }) =>
  Math.hypot(clientX - x, clientY - y) < REACH_PX

const controlAt = (x: number, y: number) => document.elementFromPoint(x, y)?.closest(CONTROL) ?? undefined

function forget() {
  clearInterval(timer)
  spot = undefined
}

/** No event tells of all that may move: pages, sheets, pictures that arrive, the keyboard. */
function look() {
  if (!spot) return
  const present = controlAt(spot.x, spot.y)
  if (present !== spot.present) spot = { ...spot, present, since: performance.now() }
  else if (performance.now() - spot.since > LONGEST_WAIT_MS) forget()
}

/** Goes by when the finger was there, however late a busy phone tells. A mouse tells its double clicks itself. */
function comesTooSoon(event: MouseEvent) {
  look()
  if (!spot || spot.present === spot.tapped || !isNear(event, spot)) return false
  if (isMouse) return event.detail > 1
  const wait = spot.present?.matches(HARMLESS) ? HARMLESS_AFTER_MS : SEEN_AFTER_MS
  return event.timeStamp - spot.since < wait
}

function noteTap({ clientX: x, clientY: y, timeStamp: since }: MouseEvent) {
  forget()
  const tapped = controlAt(x, y)
  // Who goes back several pages taps in one place on purpose.
  if (tapped?.matches('[data-goes-back]')) return
  spot = { x, y, tapped, present: tapped, since }
  timer = setInterval(look, LOOK_EVERY_MS)
}

function noteTouch({ pointerType, clientX: x, clientY: y }: PointerEvent) {
  isMouse = pointerType === 'mouse'
  touched = { x, y, control: controlAt(x, y) }
}

/** Looks where the finger was: its press is told at the middle of a small control that it only brushed. */
const hasMovedAway = () => !!touched?.control && controlAt(touched.x, touched.y) !== touched.control

/** Whoever has swiped since his last tap means the next one, as on the "pin" that a swipe has brought there. */
function noteLift(event: PointerEvent) {
  if (touched && !isNear(event, touched)) forget()
}

function hear(event: MouseEvent) {
  // Keys and screen readers click without a press.
  if (event.detail === 0) return
  if (event.type === 'mousedown') {
    goesBy = comesTooSoon(event) || hasMovedAway()
    if (!goesBy) noteTap(event)
  }
  // Most of what a tap changes has changed by the next frame.
  if (!goesBy) return void requestAnimationFrame(look)
  // The focus stays where it is, and so the keyboard.
  event.preventDefault()
  event.stopImmediatePropagation()
}

export function guardDoubleTaps() {
  window.addEventListener('pointerdown', noteTouch, true)
  window.addEventListener('pointerup', noteLift, true)
  window.addEventListener('mousedown', hear, true)
  window.addEventListener('click', hear, true)
  // The finger is scrolling.
  window.addEventListener('pointercancel', forget, true)
}
