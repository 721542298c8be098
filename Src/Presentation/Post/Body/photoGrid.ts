/** Heights, as fractions of the grid's width. The gaps below are in points. */
const GRID_HEIGHT_RATIO = 0.56
const UPPER_ROW_RATIO = 0.42
const LOWER_ROW_RATIO = 0.21

export const TILE_GAP = 3
const ROW_GAP = 2.8

export type PhotoLayout = 'default' | 'classic' | 'modern'

/** A row or column of tiles of equal size. */
interface Line {
  tiles: number
  length: number
}

interface PhotoGrid {
  /** The flex direction of the lines: "column" stacks rows, "row" puts columns side by side. */
  direction: 'column' | 'row'
  gap: number
  lines: Line[]
  aspectRatio: number
}

function buildRows(width: number, rows: [tiles: number, height: number][]): PhotoGrid {
  const height = rows.reduce((sum, row) => sum + row[1], ROW_GAP * (rows.length - 1))
  return {
    direction: 'column',
    gap: ROW_GAP,
    lines: rows.map(([tiles, length]) => ({ tiles, length })),
    aspectRatio: width / height,
  }
}

const buildColumns = (...columns: number[]): PhotoGrid => ({
  direction: 'row',
  gap: TILE_GAP,
  lines: columns.map((tiles) => ({ tiles, length: 1 })),
  aspectRatio: 1 / GRID_HEIGHT_RATIO,
})

/** Each row is given as its number of photos and its height. */
function arrangeRows(count: number, width: number): PhotoGrid {
  const halfHeight = (GRID_HEIGHT_RATIO * width - ROW_GAP) / 2
  if (count === 2) return buildRows(width, [[2, GRID_HEIGHT_RATIO * width]])
  if (count === 4) {
    return buildRows(width, [
      [2, halfHeight],
      [2, halfHeight],
    ])
  }
  if (count === 3) {
    return buildRows(width, [
      [1, UPPER_ROW_RATIO * width],
      [2, halfHeight],
    ])
  }
  return buildRows(width, [
    [2, UPPER_ROW_RATIO * width],
    [3, LOWER_ROW_RATIO * width],
  ])
}

const MODERN_COLUMNS = [[], [], [1, 1], [1, 2], [1, 2, 1], [1, 2, 2]]

/** How several photos are arranged in a grid of this width. */
export function photoGrid(layout: PhotoLayout, count: number, width: number): PhotoGrid {
  if (layout === 'default') return arrangeRows(count, width)
  if (layout === 'modern') return buildColumns(...(MODERN_COLUMNS[Math.min(count, 5)] ?? []))
  return buildColumns(...[1, 1, 1].slice(0, count))
}
