import { packPng } from './png'

export type TileStyle = 'light' | 'voyager' | 'standard'

type Colour = readonly [number, number, number]
type Tint = Record<'land' | 'built' | 'park' | 'water' | 'shore' | 'road' | 'highway', Colour>

const TINTS: Record<TileStyle, Tint> = {
  light: {
    land: [246, 246, 244],
    built: [239, 239, 237],
    park: [233, 238, 231],
    water: [211, 220, 224],
    shore: [225, 231, 233],
    road: [255, 255, 255],
    highway: [226, 226, 222],
  },
  voyager: {
    land: [250, 246, 238],
    built: [245, 238, 227],
    park: [219, 236, 209],
    water: [178, 214, 226],
    shore: [209, 228, 231],
    road: [255, 255, 255],
    highway: [252, 223, 166],
  },
  standard: {
    land: [240, 243, 232],
    built: [230, 231, 222],
    park: [196, 224, 184],
    water: [163, 204, 219],
    shore: [195, 219, 222],
    road: [255, 255, 255],
    highway: [246, 196, 172],
  },
}

const GROUNDS = ['land', 'built', 'park', 'water', 'shore'] as const
const [LAND, BUILT, PARK, WATER, SHORE] = [0, 1, 2, 3, 4]
const COVER_STEPS = 4
const COVERS = 1 + 2 * COVER_STEPS
const GRID = GROUNDS.length * COVERS
const INK = 2 * GRID

const mix = (below: Colour, above: Colour, share: number): Colour => [
  below[0] + (above[0] - below[0]) * share,
  below[1] + (above[1] - below[1]) * share,
  below[2] + (above[2] - below[2]) * share,
]

/**
 * A tile's palette: the ground colours, plain and blended with roads; all of these again, tinted
 * for grid lines; and the colour of the text.
 */
const paletteOf = (tint: Tint): Uint8Array => {
  const colours: Colour[] = []
  for (let cover = 0; cover < COVERS; cover++) {
    const road = cover > COVER_STEPS ? tint.highway : tint.road
    const share = cover === 0 ? 0 : (((cover - 1) % COVER_STEPS) + 1) / COVER_STEPS
    for (const ground of GROUNDS) colours.push(mix(tint[ground], road, share))
  }
  const slate: Colour = [90, 110, 125]
  colours.push(...colours.map((colour) => mix(colour, slate, 0.13)), mix(tint.land, slate, 0.5))
  return Uint8Array.from(colours.flat())
}

const PALETTES: Record<TileStyle, Uint8Array> = {
  light: paletteOf(TINTS.light),
  voyager: paletteOf(TINTS.voyager),
  standard: paletteOf(TINTS.standard),
}

const scatter = (x: number, y: number, seed: number): number => {
  let h = Math.imul(x, 374761393) ^ Math.imul(y, 668265263) ^ Math.imul(seed, 1274126177)
  h = Math.imul(h ^ (h >>> 13), 1103515245)
  return ((h ^ (h >>> 16)) >>> 0) / 4294967296
}

const ease = (t: number): number => t * t * (3 - 2 * t)

const noise = (x: number, y: number, seed: number): number => {
  const left = Math.floor(x)
  const top = Math.floor(y)
  const across = ease(x - left)
  const down = ease(y - top)
  const upper = scatter(left, top, seed) * (1 - across) + scatter(left + 1, top, seed) * across
  const lower =
    scatter(left, top + 1, seed) * (1 - across) + scatter(left + 1, top + 1, seed) * across
  return upper * (1 - down) + lower * down
}

/** Calls `at`, which is slow, only for every eighth pixel and interpolates the pixels between. */
const field = (size: number, at: (px: number, py: number) => number): Float32Array => {
  const step = 8
  const across = size / step + 1
  const knots = new Float64Array(across * across)
  for (let row = 0; row < across; row++) {
    for (let column = 0; column < across; column++) {
      knots[row * across + column] = at(column * step, row * step)
    }
  }
  const values = new Float32Array(size * size)
  for (let y = 0; y < size; y++) {
    const down = (y % step) / step
    const knotAt = (knot: number): number =>
      (knots[knot] ?? 0) * (1 - down) + (knots[knot + across] ?? 0) * down
    for (let column = 0; column < across - 1; column++) {
      const knot = Math.floor(y / step) * across + column
      const start = knotAt(knot)
      const slope = (knotAt(knot + 1) - start) / step
      const index = y * size + column * step
      for (let x = 0; x < step; x++) values[index + x] = start + slope * x
    }
  }
  return values
}

/** A font of 3 × 5 pixels. Each digit on the right is the bit pattern of one row. */
const GLYPHS: Record<string, string> = {
  '0': '75557',
  '1': '26227',
  '2': '71747',
  '3': '71717',
  '4': '55711',
  '5': '74717',
  '6': '74757',
  '7': '71122',
  '8': '75757',
  '9': '75717',
  '/': '11244',
}

const write = (pixels: Uint8Array, size: number, text: string): void => {
  const dot = size / 128
  const origin = 5 * dot
  Array.from(text).forEach((letter, place) => {
    Array.from(GLYPHS[letter] ?? '').forEach((bits, row) => {
      for (let column = 0; column < 3; column++) {
        if (!(Number(bits) & (4 >> column))) continue
        const left = origin + (place * 4 + column) * dot
        for (let y = 0; y < dot; y++) {
          const start = (origin + row * dot + y) * size + left
          pixels.fill(INK, start, start + dot)
        }
      }
    })
  })
}

type Roads = { level: number; width: number; highway: boolean }

/** Roads follow the tile grids of fixed zoom levels, so that zooming does not move them. */
const roadsAt = (zoom: number): Roads[] => {
  const finest = 2 * Math.floor((zoom + 2) / 2)
  return [
    { level: finest, width: 1.5, highway: false },
    { level: finest - 2, width: 3, highway: false },
    { level: finest - 4, width: 4.5, highway: true },
  ]
}

const drawGround = (size: number, zoom: number, column: number, row: number): Uint8Array => {
  const scale = 2 ** (10 - zoom)
  const place = (frequency: number, seed: number) => (px: number, py: number) =>
    noise((column + px / size) * scale * frequency, (row + py / size) * scale * frequency, seed)
  const rivers = field(size, place(zoom > 8 ? 1.1 : 0.12, 1))
  const ponds = zoom > 11 ? field(size, place(23, 2)) : undefined
  const parks = field(size, place(zoom > 11 ? 31 : zoom > 8 ? 5 : 0.6, 3))
  const towns = field(size, place(zoom > 11 ? 9 : zoom > 8 ? 3 : 0.4, 4))
  const pixels = new Uint8Array(size * size)
  for (let index = 0; index < pixels.length; index++) {
    const pond = ponds?.[index] ?? 0
    const bank = Math.abs((rivers[index] ?? 0) - 0.47)
    if (bank < 0.017 || pond > 0.9) pixels[index] = WATER
    else if (bank < 0.021 || pond > 0.885) pixels[index] = SHORE
    else if ((parks[index] ?? 0) > 0.74) pixels[index] = PARK
    else pixels[index] = (towns[index] ?? 0) > 0.52 ? BUILT : LAND
  }
  return pixels
}

const drawRoads = (
  pixels: Uint8Array,
  size: number,
  zoom: number,
  column: number,
  row: number,
): void => {
  for (const { level, width, highway } of roadsAt(zoom)) {
    const cells = 2 ** (level - zoom)
    const spacing = size / cells
    const bend = (seed: number) =>
      field(
        size,
        (px, py) =>
          0.9 *
          noise(
            ((column + px / size) * cells) / 1.7,
            ((row + py / size) * cells) / 1.7,
            seed + level,
          ),
      )
    const eastward = bend(20)
    const southward = bend(50)
    const half = (width * size) / 512 + 0.5
    const reach = half / spacing
    for (let y = 0; y < size; y++) {
      for (let x = 0; x < size; x++) {
        const index = y * size + x
        const u = (column + x / size) * cells + (eastward[index] ?? 0)
        const v = (row + y / size) * cells + (southward[index] ?? 0)
        const [i, j] = [Math.round(u), Math.round(v)]
        let distance = reach
        if (Math.abs(u - i) < reach && (highway || scatter(i, Math.floor(v), level) > 0.25)) {
          distance = Math.abs(u - i)
        }
        if (Math.abs(v - j) < distance && (highway || scatter(j, Math.floor(u), -level) > 0.25)) {
          distance = Math.abs(v - j)
        }
        if (distance >= reach) continue
        const ground = (pixels[index] ?? 0) % GROUNDS.length
        if (ground === WATER && !highway) continue
        const share = Math.min(1, half - distance * spacing)
        const cover = Math.ceil(share * COVER_STEPS) + (highway ? COVER_STEPS : 0)
        pixels[index] = ground + cover * GROUNDS.length
      }
    }
  }
}

const draw = (
  style: TileStyle,
  zoom: number,
  column: number,
  row: number,
  size: number,
): Buffer => {
  const pixels = drawGround(size, zoom, column, row)
  drawRoads(pixels, size, zoom, column, row)
  for (let along = 0; along < size; along++) {
    for (const index of [along, along * size]) pixels[index] = (pixels[index] ?? 0) + GRID
  }
  pixels[0] = GRID
  write(pixels, size, `${zoom}/${column}/${row}`)
  return packPng(size, pixels, PALETTES[style])
}

const KEPT = 1000
const drawn = new Map<string, Buffer>()

export const mapTile = (
  style: TileStyle,
  zoom: number,
  column: number,
  row: number,
  dense: boolean,
): Buffer => {
  const key = [style, zoom, column, row, dense].join()
  let tile = drawn.get(key)
  if (!tile) {
    tile = draw(style, zoom, column, row, dense ? 512 : 256)
    const oldest = drawn.size >= KEPT ? drawn.keys().next().value : undefined
    if (oldest !== undefined) drawn.delete(oldest)
    drawn.set(key, tile)
  }
  return tile
}
