/*
 * Shows a draggable map: a canvas for the scenery, with marker elements laid over it in the same
 * container. Center, zoom and marker positions are the state, which draw turns into pixels.
 * Methods that move the view end in setCenter, which redraws and then reports idle, while a drag
 * redraws by itself and reports idle once the pointer is let go.
 */
import { fromPixel, toLatLng, toPixel, type Pixel, type Position } from './geometry.ts'
import { drawScenery } from './scenery.ts'

const CLOSEST_ZOOM = 21

export class MapView {
  private readonly canvas = document.createElement('canvas')
  private readonly markers = new Map<HTMLElement, Position>()
  private listeners: { event: string; listener: () => void }[] = []
  private center: Position
  private zoom: number
  /**
   * Limits only the zoom that fitBounds picks; setZoom takes its number as given.
   */
  private maxZoom = CLOSEST_ZOOM

  constructor(
    private readonly container: HTMLElement,
    { center, zoom }: { center: Position; zoom: number },
  ) {
    this.center = center
    this.zoom = zoom
    this.canvas.style.cssText = 'position:absolute;width:100%;height:100%;touch-action:none;cursor:grab'
    this.canvas.setAttribute('role', 'img')
    this.canvas.setAttribute('aria-label', 'Map')
    this.canvas.onpointerdown = (event) => this.drag(event)
    // Otherwise the browser flings on unseen, and takes the next tap for the one that stops it.
    this.canvas.ontouchmove = (event) => event.preventDefault()
    if (getComputedStyle(container).position === 'static') container.style.position = 'relative'
    container.style.overflow = 'hidden'
    container.append(this.canvas)
    new ResizeObserver(() => this.draw()).observe(container)
    this.comeToRest()
  }

  getCenter() {
    return toLatLng(this.center)
  }

  setCenter(center: Position) {
    this.center = center
    this.draw()
    this.comeToRest()
  }

  panTo(center: Position) {
    this.setCenter(center)
  }

  setZoom(zoom: number) {
    this.zoom = zoom
    this.setCenter(this.center)
  }

  setOptions({ maxZoom }: { maxZoom: number | null }) {
    this.maxZoom = maxZoom ?? CLOSEST_ZOOM
  }

  fitBounds(
    { north, south, east, west }: Record<'north' | 'south' | 'east' | 'west', number>,
    margin: number,
  ) {
    const { clientWidth, clientHeight } = this.container
    const span = toPixel({ lat: south - north, lng: east - west }, 0)
    const room = (length: number) => Math.max(length - 2 * margin, 1)
    // Sizes double per zoom step, so log2 of the scale is the zoom: a scale of 1000 gives 9.97,
    // floored to 9 so that the bounds still fit. A single point has no span, which makes the scale
    // Infinity and leaves maxZoom.
    const scale = Math.min(room(clientWidth) / span.x, room(clientHeight) / Math.abs(span.y))
    this.center = { lat: (north + south) / 2, lng: (east + west) / 2 }
    this.setZoom(Math.min(Math.floor(Math.log2(scale)), this.maxZoom))
  }

  addListener(event: string, listener: () => void) {
    this.listeners.push({ event, listener })
  }

  clearListeners() {
    this.listeners = []
  }

  attach(marker: HTMLElement, position: Position) {
    // Keyed by element, so attaching a marker again just moves it.
    this.markers.set(marker, position)
    this.container.append(marker)
    this.draw()
  }

  detach(marker: HTMLElement) {
    this.markers.delete(marker)
    marker.remove()
  }

  private emit(name: string) {
    for (const { event, listener } of this.listeners) if (event === name) listener()
  }

  private comeToRest() {
    // Deferred so that a listener added right after the constructor or setCenter returns still
    // hears it.
    setTimeout(() => this.emit('idle'))
  }

  /**
   * One function object per map, because removeEventListener needs the same one; left behind after
   * a press without movement, it would report a drag on a mere hover.
   */
  private readonly startDrag = () => this.emit('dragstart')

  private drag({ pointerId, clientX, clientY }: PointerEvent) {
    const { canvas, zoom } = this
    const { x, y } = toPixel(this.center, zoom)
    canvas.setPointerCapture(pointerId)
    canvas.addEventListener('pointermove', this.startDrag, { once: true })
    canvas.onpointermove = (move) => {
      // Measured from where the press began, not from the last move: a pointer 10 pixels to the
      // right puts the center 10 pixels to the left.
      this.center = fromPixel({ x: x + clientX - move.clientX, y: y + clientY - move.clientY }, zoom)
      this.draw()
    }
    canvas.onlostpointercapture = () => {
      canvas.onpointermove = null
      canvas.removeEventListener('pointermove', this.startDrag)
      this.comeToRest()
    }
  }

  private draw() {
    const size: Pixel = { x: this.container.clientWidth, y: this.container.clientHeight }
    const middle = toPixel(this.center, this.zoom)
    const corner = { x: middle.x - size.x / 2, y: middle.y - size.y / 2 }
    // Setting the size wipes the canvas and resets its transform, so the scale below has to be
    // applied on every draw.
    Object.assign(this.canvas, { width: size.x * devicePixelRatio, height: size.y * devicePixelRatio })
    this.canvas.dataset.zoom = String(this.zoom)
    const pen = this.canvas.getContext('2d')
    if (!pen) return
    pen.scale(devicePixelRatio, devicePixelRatio)
    drawScenery(pen, corner, size, this.zoom)
    for (const [{ style }, position] of this.markers) {
      const { x, y } = toPixel(position, this.zoom)
      Object.assign(style, { left: `${x - corner.x}px`, top: `${y - corner.y}px` })
    }
  }
}
