import { keepWithin, toRecord } from '@/domain/values'

/** The button's top left corner, in pixels from the page's. */
export interface Place {
  x: number
  y: number
}

/** The page between the status bar and the bottom inset. */
export interface SafeArea {
  width: number
  top: number
  bottom: number
}

const SIZE = 52
const MARGIN = 16
const TAB_BAR_ROOM = 94

/** The bottom right corner, one margin lower than the user can drag the button. */
export const getDefaultSortFabPosition = ({ width, top, bottom }: SafeArea): Place => ({
  x: Math.max(0, width - SIZE - MARGIN),
  y: Math.max(top + MARGIN, bottom - SIZE - TAB_BAR_ROOM),
})

export const clampSortFabPosition = ({ x, y }: Place, { width, top, bottom }: SafeArea): Place => ({
  x: keepWithin(x, MARGIN, width - SIZE - MARGIN),
  y: keepWithin(y, top + MARGIN, bottom - SIZE - MARGIN - TAB_BAR_ROOM),
})

const isCoordinate = (value: unknown): value is number => Number.isFinite(value)

/** Null unless the user has placed the button. */
export function readStoredPlace(stored: unknown): Place | null {
  const { x, y, customized } = toRecord(stored)
  return customized && isCoordinate(x) && isCoordinate(y) ? { x, y } : null
}
