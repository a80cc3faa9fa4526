import { clamp } from '@/domain/values'

/** The frame's distances from the four edges of a square area, in px. */
export interface CropFrame {
  cutL: number
  cutT: number
  cutR: number
  cutB: number
}

export type Edge = keyof CropFrame

interface Movement {
  x: number
  y: number
}

export function startFrame(side: number): CropFrame {
  const inset = Math.ceil(Math.min(100, side) / 2)
  return { cutL: inset, cutT: inset, cutR: inset, cutB: inset }
}

/** Keeps the frame's size and stops at the area's borders. */
export function moveFrame({ cutL, cutT, cutR, cutB }: CropFrame, movement: Movement): CropFrame {
  const x = clamp(movement.x, -cutL, cutR)
  const y = clamp(movement.y, -cutT, cutB)
  return { cutL: cutL + x, cutT: cutT + y, cutR: cutR - x, cutB: cutB - y }
}

/** Each edge stops at the area's border and at the opposite edge. */
export function moveEdges(
  frame: CropFrame,
  edges: readonly Edge[],
  { x, y }: Movement,
  side: number,
): CropFrame {
  const moved = {
    cutL: clamp(frame.cutL + x, 0, side - frame.cutR),
    cutT: clamp(frame.cutT + y, 0, side - frame.cutB),
    cutR: clamp(frame.cutR - x, 0, side - frame.cutL),
    cutB: clamp(frame.cutB - y, 0, side - frame.cutT),
  }
  return edges.reduce((result, edge) => ({ ...result, [edge]: moved[edge] }), frame)
}

export const frameSize = ({ cutL, cutT, cutR, cutB }: CropFrame, side: number) => ({
  width: Math.round(side - cutL - cutR),
  height: Math.round(side - cutT - cutB),
})
