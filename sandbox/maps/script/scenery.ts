/*
 * Paints the map's background in three layers: a white ground, then coloured blocks with avenues,
 * then the known places with their names. World pixels become canvas pixels by subtracting the
 * corner. Blocks keep their pixel size at any zoom, while places are projected with toPixel and so
 * move apart as the zoom grows.
 */
import { toPixel, type Pixel } from './geometry.ts'
import { places } from './places.ts'

const BLOCK = 64
const AVENUE_EVERY = 4
const colors = { street: '#fff', avenue: '#fbe3a6', label: '#475569', dot: '#e8833a' }
const blockColors = ['#cfe8cc', '#c6e0f5', '#e4e7ec', '#e4e7ec', ...Array<string>(9).fill('#eceef1')]

/** The same block always has the same colour, so the town holds still under a drag. */
function colorOf(column: number, row: number) {
  // A fraction from 0 up to but not including 1, fixed by column and row: block 0,0 gives 0 and so
  // the first colour.
  const noise = Math.abs(Math.sin(column * 12.9898 + row * 78.233) * 43758.5453) % 1
  return blockColors[Math.floor(noise * blockColors.length)] ?? colors.street
}

/** An invented street grid, with the known places where they really are. `corner` is the view's top left. */
export function drawScenery(pen: CanvasRenderingContext2D, corner: Pixel, size: Pixel, zoom: number) {
  pen.fillStyle = colors.street
  pen.fillRect(0, 0, size.x, size.y)

  // Starts at the block that the edge cuts, also left of zero: a corner at -100 gives column -2,
  // drawn from x -28.
  for (let column = Math.floor(corner.x / BLOCK); column * BLOCK < corner.x + size.x + BLOCK; column++) {
    for (let row = Math.floor(corner.y / BLOCK); row * BLOCK < corner.y + size.y + BLOCK; row++) {
      const [x, y] = [column * BLOCK - corner.x, row * BLOCK - corner.y]
      pen.fillStyle = colorOf(column, row)
      pen.beginPath()
      pen.roundRect(x + 3, y + 3, BLOCK - 6, BLOCK - 6, 5)
      pen.fill()
      pen.fillStyle = colors.avenue
      if (column % AVENUE_EVERY === 0) pen.fillRect(x - 3, y, 6, BLOCK + 1)
      if (row % AVENUE_EVERY === 0) pen.fillRect(x, y - 3, BLOCK + 1, 6)
    }
  }

  Object.assign(pen, { font: '600 11px sans-serif', textAlign: 'center', lineJoin: 'round', lineWidth: 3 })
  pen.strokeStyle = colors.street
  for (const place of places) {
    const spot = toPixel(place, zoom)
    const [x, y] = [spot.x - corner.x, spot.y - corner.y]
    pen.beginPath()
    pen.arc(x, y, 4, 0, 2 * Math.PI)
    // Outline first, so that the fill covers its inner half.
    pen.stroke()
    pen.fillStyle = colors.dot
    pen.fill()
    pen.strokeText(place.name, x, y + 18)
    pen.fillStyle = colors.label
    pen.fillText(place.name, x, y + 18)
  }
}
