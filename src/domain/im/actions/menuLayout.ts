import { keepWithin } from '@/domain/values'

export interface Edges {
  left: number
  right: number
  top: number
  bottom: number
}

export interface MenuLayout {
  /** From the corner of the list. */
  left: number
  top: number
  /** The side of the bubble that the menu is on. */
  position: 'top' | 'bottom'
}

interface Press {
  /** The visible part of the list, between the header and the composer. */
  list: Edges
  bubble: Edges
  /** Where the finger is; 0 when there was none. */
  x: number
}

const MARGIN = 16
const BELOW_HEADER = 24
const INSIDE_BUBBLE = 18
const GAP = 14

function resolveLongPressAnchorX(x: number, { left, right }: Edges) {
  if (x <= 0) return (left + right) / 2
  return keepWithin(x, Math.min(left + INSIDE_BUBBLE, right), right - INSIDE_BUBBLE)
}

/** Centres the menu on the finger, above the bubble or else below it. With room for neither, it covers the bubble. */
export function layOutMenu({ list, bubble, x }: Press, size: { width: number; height: number }): MenuLayout {
  const safeTop = list.top + BELOW_HEADER
  const above = bubble.top - size.height - GAP
  const position = above < safeTop ? 'bottom' : 'top'
  const top = position === 'top' ? above : bubble.bottom + GAP
  const lowest = Math.max(safeTop, list.bottom - MARGIN - size.height)
  const left = resolveLongPressAnchorX(x, bubble) - size.width / 2
  return {
    left: keepWithin(left, list.left + MARGIN, list.right - MARGIN - size.width) - list.left,
    top: Math.min(top, lowest) - list.top,
    position,
  }
}
