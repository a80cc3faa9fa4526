interface Room {
  pageHeight: number
  /** Taken on every page: its margins and the table's frame. */
  frameHeight: number
  /** Taken on the first page as well. */
  headHeight: number
}

/** Deals whole rows out to pages. A row too high for any page has one to itself. */
export function paginate<Row>(rows: Row[], heights: number[], room: Room): Row[][] {
  const pages: Row[][] = [[]]
  let used = room.frameHeight + room.headHeight
  rows.forEach((row, index) => {
    const height = heights[index] ?? 0
    if (used + height >= room.pageHeight) {
      pages.push([])
      used = room.frameHeight
    }
    pages.at(-1)?.push(row)
    used += height
  })
  return pages
}

export interface Span {
  top: number
  bottom: number
}

/** Cuts a long picture into pages, above any of `blocks` that would be split and can be kept whole. */
export function sliceIntoPages(height: number, pageHeight: number, blocks: Span[]): Span[] {
  const whole = blocks.filter((block) => block.bottom - block.top <= pageHeight)
  const pages: Span[] = []
  for (let top = 0; top < height;) {
    const edge = Math.min(top + pageHeight, height)
    const split = whole.filter((block) => block.top > top && block.top < edge && block.bottom > edge)
    const bottom = Math.min(edge, ...split.map((block) => block.top))
    pages.push({ top, bottom })
    top = bottom
  }
  return pages
}
