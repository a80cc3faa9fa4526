/**
 * Draws sample pictures as SVG text, from nothing but a kind and a variant number. `drawSample`
 * parses a file name, picks the matching entry of `drawings` and wraps its shapes in a frame. The
 * same name gives the same picture, since the variations come from arithmetic on the variant and
 * not from chance.
 */
const PAINTS = ['#f4f6f8', '#3f6fb5', '#b8423a', '#39414d', '#aeb7c2', '#4c8a6a']

/**
 * Colours repeat after six: variant 7 gives 7 % 6 = 1, the second paint.
 */
const paint = (variant: number) => PAINTS[variant % PAINTS.length]

const rows = (count: number, draw: (row: number) => string) =>
  Array.from({ length: count }, (_, row) => draw(row)).join('')

/**
 * Drawn on the full 800 by 600 canvas; the group shrinks the car alone. Its two wheels land at x
 * 235 and 570.
 */
const car = (variant: number) => `
  <rect width="800" height="600" fill="#cfe2f3"/><rect y="380" width="800" height="220" fill="#6f7782"/>
  <path d="M60 600l70-220M740 600l-70-220" stroke="#eef1f4" stroke-width="8"/>
  <g transform="translate(58 62) scale(.84)">
  <path d="M110 440v-70q0-35 45-45l85-18 70-85q12-12 32-12h190q22 0 36 16l66 84q62 10 62 60v70z" fill="${paint(variant)}"/>
  <path d="M272 308l58-74h98v74zM446 308v-74h88l58 74z" fill="#2c3b4e"/>
  ${rows(2, (n) => `<circle cx="${235 + n * 335}" cy="442" r="38" fill="#c5cedb" stroke="#1c2129" stroke-width="30"/>`)}</g>`

const drawings = {
  car,
  // SVG paints in document order, so the scratch and the red ring must follow the car. They lie
  // outside its scaled group and use canvas coordinates.
  damage: (variant: number) => `${car(variant)}
    <path d="M345 372l30 14 22-12 34 18 26-10" fill="none" stroke="#5b4636" stroke-width="6"/>
    <circle cx="402" cy="380" r="78" fill="none" stroke="#e03131" stroke-width="7"/>`,
  // The needle starts level, pointing right, and turns back by 8, 38, 68 or 98 degrees before the
  // cycle repeats. Variant 2 reads 24180 + 634 = 24814 km.
  dashboard: (variant: number) => `
    <rect width="800" height="600" fill="#151a22"/>
    <path d="M180 400a220 220 0 0 1 440 0" fill="none" stroke="#d7dee8" stroke-width="26" stroke-dasharray="6 51"/>
    <path d="M400 400h190" stroke="#ff6b3d" stroke-width="10" transform="rotate(${-8 - (variant % 4) * 30} 400 400)"/>
    <g fill="#d7dee8" font-size="44" text-anchor="middle"><text x="180" y="465">E</text><text x="620" y="465">F</text>
    <text x="400" y="530">${24_180 + variant * 317} km</text></g>`,
  // The remainder makes line widths uneven but repeatable: 110, 147, 114 and so on. Variant 3
  // totals 1200 + 1950 = 3150.
  receipt: (variant: number) => `
    <rect width="800" height="600" fill="#a98d6b"/><rect x="240" y="40" width="320" height="520" fill="#fdfcf8"/>
    ${rows(6, (n) => `<path d="M275 ${180 + n * 42}h${110 + ((n * 37) % 70)}M480 ${180 + n * 42}h45" stroke="#b4b9c1" stroke-width="12"/>`)}
    <g fill="#2b313b" font-size="40" text-anchor="middle"><text x="400" y="115">領収書</text>
    <text x="400" y="500">¥${1200 + variant * 650}</text></g>`,
  licence: (variant: number) => `
    <rect width="800" height="600" fill="#59636f"/><rect x="90" y="105" width="620" height="390" rx="26" fill="#f3f6ee"/>
    <rect x="125" y="140" width="550" height="46" fill="${paint(variant + 1)}"/>
    ${rows(5, (n) => `<path d="M125 ${240 + n * 50}h${310 - ((n * 53) % 130)}" stroke="#b4b9c1" stroke-width="16"/>`)}
    <rect x="495" y="225" width="180" height="230" fill="#bcd3ea"/>
    <path d="M515 455a70 85 0 0 1 140 0zM585 268a44 48 0 1 0 .1 0" fill="#5d6f85"/>`,
  signature: () => `
    <rect width="800" height="360" fill="#fff"/>
    <path d="M110 240c50-150 120-170 95-70s-60 130-20 60 70-70 70-20 45 10 65-25 5 65 50 30 50-130 60-100-25 140 20 105
      45-50 60-15 70-10 170-35M170 290q250-40 470-25" fill="none" stroke="#111" stroke-width="6" stroke-linecap="round"/>`,
}

export type SampleKind = keyof typeof drawings

/** The picture that a name such as "car-2.svg" stands for. */
export function drawSample(name: string): string | undefined {
  // A name that does not match gives an empty array, so `kind` is undefined and no drawing is
  // found.
  const [, kind, variant] = /^(\w+)-(\d+)\.svg$/.exec(name) ?? []
  // Searching the object's own entries keeps a name such as "toString-1.svg" from reaching an
  // inherited method.
  const draw = Object.entries(drawings).find(([known]) => known === kind)?.[1]
  if (!draw) return undefined
  // Must agree with the height of the background drawn by `signature`.
  const height = kind === 'signature' ? 360 : 600
  const frame = `xmlns="http://www.w3.org/2000/svg" width="800" height="${height}" viewBox="0 0 800 ${height}"`
  return `<svg ${frame} font-family="sans-serif">${draw(Number(variant))}</svg>`
}
