/** What sets one face apart. The drawings are SVG fragments on a square of 128. */
export interface Face {
  faceFrom?: string
  faceTo?: string
  stroke?: string
  blush?: string
  blushOpacity?: number
  noBlush?: boolean
  top?: string
  brows?: string
  eyes?: string
  mouth?: string
  extra?: string
}

export function drawFace({
  faceFrom = '#FFD86B',
  faceTo = '#FFBE48',
  stroke = '#5A3A1B',
  blush = '#FF9AB0',
  blushOpacity = 0.4,
  noBlush,
  ...drawings
}: Face): string {
  const cheek = (x: number) =>
    `<ellipse cx="${x}" cy="78" rx="9" ry="5.5" fill="${blush}" opacity="${blushOpacity}"/>`
  // Lines take their ends from the root, and `currentColor` is the face's own outline colour.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 128 128" color="${stroke}" stroke-linecap="round" stroke-linejoin="round">
    <linearGradient id="face" x1="24" y1="18" x2="104" y2="112" gradientUnits="userSpaceOnUse">
      <stop offset="0" stop-color="${faceFrom}"/>
      <stop offset="1" stop-color="${faceTo}"/>
    </linearGradient>
    <circle cx="64" cy="64" r="52" fill="url(#face)"/>
    <circle cx="64" cy="64" r="52" fill="none" stroke="${stroke}" stroke-width="5"/>
    <ellipse cx="47" cy="40" rx="11" ry="5.5" fill="#fff" opacity="0.26"/>
    ${noBlush ? '' : cheek(45) + cheek(83)}
    ${[drawings.top, drawings.brows, drawings.eyes, drawings.mouth, drawings.extra].join('')}
  </svg>`
  return `data:image/svg+xml;charset=UTF-8,${encodeURIComponent(svg.replace(/\n\s*/g, ''))}`
}
