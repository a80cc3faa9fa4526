import { fromPixel, toLatLng, toPixel, type Pixel, type Position } from './geometry.ts'
import { drawScenery } from './scenery.ts'

export class MapView {
  private readonly canvas = document.createElement('canvas')
  private readonly markers = new Map<HTMLElement, Position>()
  private listeners: { event: string; listener: () => void }[] = []
  private center: Position
  private readonly zoom: number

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

  addListener(event: string, listener: () => void) {
    this.listeners.push({ event, listener })
  }

  clearListeners() {
    this.listeners = []
  }

  attach(marker: HTMLElement, position: Position) {
    this.markers.set(marker, position)
    this.container.append(marker)
    this.draw()
  }

  private comeToRest() {
    setTimeout(() => this.listeners.forEach(({ event, listener }) => event === 'idle' && listener()))
  }

  private drag({ pointerId, clientX, clientY }: PointerEvent) {
    const { canvas, zoom } = this
    const { x, y } = toPixel(this.center, zoom)
    canvas.setPointerCapture(pointerId)
    canvas.onpointermove = (move) => {
      this.center = fromPixel({ x: x + clientX - move.clientX, y: y + clientY - move.clientY }, zoom)
      this.draw()
    }
    canvas.onlostpointercapture = () => {
      canvas.onpointermove = null
      this.comeToRest()
    }
  }

  private draw() {
    const size: Pixel = { x: this.container.clientWidth, y: this.container.clientHeight }
    const middle = toPixel(this.center, this.zoom)
    const corner = { x: middle.x - size.x / 2, y: middle.y - size.y / 2 }
    Object.assign(this.canvas, { width: size.x * devicePixelRatio, height: size.y * devicePixelRatio })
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

export class Marker {
  private readonly element = document.createElement('div')

  constructor({ map, position, title }: { map: MapView; position: Position; title: string }) {
    // A square with one sharp corner, turned so that it stands on it.
    this.element.style.cssText = `position:absolute;width:28px;height:28px;box-sizing:border-box;
      border:9px solid #dc3b30;border-radius:50% 50% 50% 0;background:#fff;pointer-events:none;
      transform-origin:0 100%;transform:translateY(-100%) rotate(-45deg)`
    this.element.setAttribute('role', 'img')
    this.element.title = title
    map.attach(this.element, position)
  }
}
