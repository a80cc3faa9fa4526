const CONTRAST = 4.5

type Rgb = readonly number[]

function luminance(rgb: Rgb) {
  const [r = 0, g = 0, b = 0] = rgb.map((part) => ((part / 255 + 0.055) / 1.055) ** 2.4)
  return 0.2126 * r + 0.7152 * g + 0.0722 * b
}

const toCss = (rgb: Rgb) => `rgb(${rgb.map(Math.round).join(' ')})`

/** A wash of a fixed colour, and the colour darkened until it can be read on that wash. */
export function tint(color: string): { '--tone': string; '--tone-soft'?: string } {
  const hex = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(color)?.[1]
  if (!hex) return { '--tone': color }
  const digits = hex.length === 3 ? hex.replace(/./g, '$&$&') : hex
  let ink = [0, 2, 4].map((at) => parseInt(digits.slice(at, at + 2), 16))
  const wash = ink.map((part) => 255 - (255 - part) * 0.14)
  while ((luminance(wash) + 0.05) / (luminance(ink) + 0.05) < CONTRAST + 0.1)
    ink = ink.map((part) => part * 0.95)
  return { '--tone': toCss(ink), '--tone-soft': toCss(wash) }
}
