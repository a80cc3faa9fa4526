/*
 * Shows a map marker as one styled div, which the MapView positions and keeps in its container.
 * The constructor and later changes both go through setOptions, which restyles the element and
 * attaches it again; setMap takes it off.
 */
import type { Position } from './geometry.ts'
import type { MapView } from './mapView.ts'

interface MarkerOptions {
  position: Position
  title?: string
  icon?: { url: string; scaledSize: { width: number } } | { scale: number; fillColor: string }
  label?: { text: string }
}

/** A square with one sharp corner, turned so that it stands on it. */
const PIN = `width:28px;height:28px;border:9px solid #dc3b30;border-radius:50% 50% 50% 0;background:#fff;
  transform-origin:0 100%;transform:translateY(-100%) rotate(-45deg)`

const centred = (size: number) => `width:${size}px;height:${size}px;transform:translate(-50%,-50%)`

function styleOf(icon: MarkerOptions['icon']) {
  if (!icon) return PIN
  if ('url' in icon) return `${centred(icon.scaledSize.width)};background:url("${icon.url}") 0 0/100% 100%`
  // The box includes its 2px border: a scale of 10 gives 22 pixels outside and 18 inside, and the
  // line height of 18 centres the label.
  return `${centred(2 * icon.scale + 2)};border:2px solid #fff;border-radius:50%;background:${icon.fillColor};
    color:#fff;font:600 11px/${2 * icon.scale - 2}px sans-serif;text-align:center`
}

export class Marker {
  private readonly element = document.createElement('div')
  private readonly map: MapView

  constructor({ map, ...options }: MarkerOptions & { map: MapView }) {
    this.map = map
    this.element.setAttribute('role', 'img')
    this.setOptions(options)
  }

  setOptions({ position, title = '', icon, label }: MarkerOptions) {
    this.element.style.cssText = `position:absolute;box-sizing:border-box;pointer-events:none;${styleOf(icon)}`
    Object.assign(this.element, { title, textContent: label?.text ?? '' })
    // Has to come last: replacing cssText dropped left and top, and attach redraws the map, which
    // sets them again.
    this.map.attach(this.element, position)
  }

  /** The app only ever takes a marker off its map. */
  setMap(_map: null) {
    this.map.detach(this.element)
  }
}
