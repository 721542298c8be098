/*
 * Draws invented map tiles as PNG images, with no map data behind them. `getMapTile` looks in a
 * cache and otherwise has the tile drawn in layers: terrain, roads, grid lines and the tile's own
 * address as text. Each pixel is a palette number that combines terrain, road cover and grid tint,
 * and the style matters only when the palette is attached at the end. All randomness is computed
 * from coordinates, so neighbouring tiles fit together and a tile looks the same each time it is
 * drawn.
 */
import { encodePng } from './png'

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

const TERRAINS = ['land', 'built', 'park', 'water', 'shore'] as const
/**
 * These numbers are positions in `TERRAINS`, so both lines must keep the same order.
 */
const [LAND, BUILT, PARK, WATER, SHORE] = [0, 1, 2, 3, 4]
const ROAD_COVER_STEPS = 4
/**
 * No road, four steps of road and four of highway make 9 levels. With 5 terrains that is 45
 * colours, 45 more for grid lines, and number 90 for the text, which fits into one byte per pixel.
 */
const ROAD_COVER_LEVELS = 1 + 2 * ROAD_COVER_STEPS
const GRID_COLOUR_OFFSET = TERRAINS.length * ROAD_COVER_LEVELS
const TEXT_COLOUR = 2 * GRID_COLOUR_OFFSET

const mix = (below: Colour, above: Colour, share: number): Colour => [
  below[0] + (above[0] - below[0]) * share,
  below[1] + (above[1] - below[1]) * share,
  below[2] + (above[2] - below[2]) * share,
]

/**
 * A tile's palette: the terrain colours, first plain, then covered more and more by a road, then by
 * a highway; all of these again, tinted for grid lines; and the colour of the text.
 */
const createPalette = (tint: Tint): Uint8Array => {
  const colours: Colour[] = []
  for (let roadCover = 0; roadCover < ROAD_COVER_LEVELS; roadCover++) {
    const roadColour = roadCover > ROAD_COVER_STEPS ? tint.highway : tint.road
    // Levels 1 to 4 cover a quarter to all of the terrain, and levels 5 to 8 repeat this for
    // highways. Level 6 gives (5 % 4 + 1) / 4, so half highway.
    const roadShare =
      roadCover === 0 ? 0 : (((roadCover - 1) % ROAD_COVER_STEPS) + 1) / ROAD_COVER_STEPS
    // Five colours per level make the number of a colour terrain + 5 × level: water (3) at level 6
    // is 33.
    for (const terrain of TERRAINS) colours.push(mix(tint[terrain], roadColour, roadShare))
  }
  const slate: Colour = [90, 110, 125]
  // The arguments are computed before anything is added, so `map` sees just the 45 plain colours.
  // The text colour must come last to get number 90.
  colours.push(...colours.map((colour) => mix(colour, slate, 0.13)), mix(tint.land, slate, 0.5))
  return Uint8Array.from(colours.flat())
}

const PALETTES: Record<TileStyle, Uint8Array> = {
  light: createPalette(TINTS.light),
  voyager: createPalette(TINTS.voyager),
  standard: createPalette(TINTS.standard),
}

/**
 * Mixes the coordinates and the seed into a number from 0 up to, but not including, 1. The same
 * input gives the same result, on which the fit between tiles depends. `Math.imul` keeps the
 * products within 32 bits, and `>>> 0` removes the sign before the division by 2 ** 32.
 */
const randomAt = (x: number, y: number, seed: number): number => {
  let h = Math.imul(x, 374761393) ^ Math.imul(y, 668265263) ^ Math.imul(seed, 1274126177)
  h = Math.imul(h ^ (h >>> 13), 1103515245)
  return ((h ^ (h >>> 16)) >>> 0) / 4294967296
}

/**
 * Keeps 0, 0.5 and 1 as they are but is flat at both ends, so that the noise shows no creases
 * along its grid.
 */
const smoothStep = (t: number): number => t * t * (3 - 2 * t)

/** Smooth random heights between 0 and 1: blends those of the four nearest grid points. */
const noise = (x: number, y: number, seed: number): number => {
  const left = Math.floor(x)
  const top = Math.floor(y)
  const rightShare = smoothStep(x - left)
  const lowerShare = smoothStep(y - top)
  const upper =
    randomAt(left, top, seed) * (1 - rightShare) + randomAt(left + 1, top, seed) * rightShare
  const lower =
    randomAt(left, top + 1, seed) * (1 - rightShare) +
    randomAt(left + 1, top + 1, seed) * rightShare
  return upper * (1 - lowerShare) + lower * lowerShare
}

/** Calls `valueAt`, which is slow, only for every eighth pixel and interpolates the pixels between. */
const interpolatePixels = (
  size: number,
  valueAt: (px: number, py: number) => number,
): Float32Array => {
  const step = 8
  // One sample more than there are blocks, so the last block also has a right and a lower
  // neighbour. A tile of 256 pixels needs 33 × 33 samples. `size` must be a multiple of 8.
  const samplesPerRow = size / step + 1
  const samples = new Float64Array(samplesPerRow * samplesPerRow)
  for (let row = 0; row < samplesPerRow; row++) {
    for (let column = 0; column < samplesPerRow; column++) {
      samples[row * samplesPerRow + column] = valueAt(column * step, row * step)
    }
  }
  const values = new Float32Array(size * size)
  for (let y = 0; y < size; y++) {
    // Row 10 lies in the second row of blocks, a quarter of the way down: 75% of the samples above
    // and 25% of those below.
    const lowerShare = (y % step) / step
    const blendWithRowBelow = (sampleIndex: number): number =>
      (samples[sampleIndex] ?? 0) * (1 - lowerShare) +
      (samples[sampleIndex + samplesPerRow] ?? 0) * lowerShare
    for (let column = 0; column < samplesPerRow - 1; column++) {
      const sampleIndex = Math.floor(y / step) * samplesPerRow + column
      const start = blendWithRowBelow(sampleIndex)
      const slope = (blendWithRowBelow(sampleIndex + 1) - start) / step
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

const drawText = (pixels: Uint8Array, size: number, text: string): void => {
  // Text grows with the tile: a dot is 2 pixels wide at size 256 and 4 at size 512. The longest
  // address, at zoom 22, has 18 letters and takes 5 + 18 × 4 = 77 of the 128 dots.
  const dot = size / 128
  const margin = 5 * dot
  Array.from(text).forEach((letter, letterIndex) => {
    Array.from(GLYPHS[letter] ?? '').forEach((rowBits, row) => {
      for (let column = 0; column < 3; column++) {
        // The highest of the three bits is the left column. A 5 is binary 101, so it sets the left
        // and right dots.
        if (!(Number(rowBits) & (4 >> column))) continue
        const left = margin + (letterIndex * 4 + column) * dot
        for (let y = 0; y < dot; y++) {
          const start = (margin + row * dot + y) * size + left
          pixels.fill(TEXT_COLOUR, start, start + dot)
        }
      }
    })
  })
}

/**
 * `level` is the zoom level whose tile grid the roads follow, and `width` is in pixels on a tile
 * of 256.
 */
type Roads = { level: number; width: number; highway: boolean }

/** Roads follow the tile grids of fixed zoom levels, so that zooming does not move them. */
const roadsAt = (zoom: number): Roads[] => {
  // Rounds to an even level, so two zoom levels share their roads: zooms 10 and 11 both use levels
  // 12, 10 and 8, and zoom 12 adds level 14.
  const finest = 2 * Math.floor((zoom + 2) / 2)
  return [
    { level: finest, width: 1.5, highway: false },
    { level: finest - 2, width: 3, highway: false },
    { level: finest - 4, width: 4.5, highway: true },
  ]
}

/** Rivers follow one height of a random landscape; ponds, parks and towns lie on hilltops. */
const drawTerrain = (size: number, zoom: number, column: number, row: number): Uint8Array => {
  // Converts tile positions to units of a zoom 10 tile, so a place keeps its coordinates at all
  // zooms. Column 8 at zoom 12 and column 4 at zoom 11 both give 2.
  const scale = 2 ** (10 - zoom)
  const noiseAt = (frequency: number, seed: number) => (px: number, py: number) =>
    noise((column + px / size) * scale * frequency, (row + py / size) * scale * frequency, seed)
  const rivers = interpolatePixels(size, noiseAt(zoom > 8 ? 1.1 : 0.12, 1))
  const ponds = zoom > 11 ? interpolatePixels(size, noiseAt(23, 2)) : undefined
  const parks = interpolatePixels(size, noiseAt(zoom > 11 ? 31 : zoom > 8 ? 5 : 0.6, 3))
  const towns = interpolatePixels(size, noiseAt(zoom > 11 ? 9 : zoom > 8 ? 3 : 0.4, 4))
  const pixels = new Uint8Array(size * size)
  for (let index = 0; index < pixels.length; index++) {
    const pond = ponds?.[index] ?? 0
    const riverDistance = Math.abs((rivers[index] ?? 0) - 0.47)
    // The order decides: water beats shore, shore beats parks, and parks beat towns. A river
    // height of 0.48 is 0.01 from 0.47 and gives water, while 0.49 is 0.02 away and gives shore.
    if (riverDistance < 0.017 || pond > 0.9) pixels[index] = WATER
    else if (riverDistance < 0.021 || pond > 0.885) pixels[index] = SHORE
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
    // At zoom 10 the levels 12, 10 and 8 give 4, 1 and a quarter of a cell per tile.
    const cellsPerTile = 2 ** (level - zoom)
    const spacing = size / cellsPerTile
    // Moves the lines of the road grid a little at each pixel, so that roads bend.
    const createRoadShifts = (seed: number) =>
      interpolatePixels(
        size,
        (px, py) =>
          0.9 *
          noise(
            ((column + px / size) * cellsPerTile) / 1.7,
            ((row + py / size) * cellsPerTile) / 1.7,
            seed + level,
          ),
      )
    const eastward = createRoadShifts(20)
    const southward = createRoadShifts(50)
    // The extra half pixel leaves room for a soft edge. Width 3 at size 256 gives 1.5 + 0.5 = 2
    // pixels.
    const halfWidth = (width * size) / 512 + 0.5
    const maxDistance = halfWidth / spacing
    for (let y = 0; y < size; y++) {
      for (let x = 0; x < size; x++) {
        const index = y * size + x
        const u = (column + x / size) * cellsPerTile + (eastward[index] ?? 0)
        const v = (row + y / size) * cellsPerTile + (southward[index] ?? 0)
        // The nearest grid lines: `i` for roads running down the tile, `j` for those running
        // across.
        const [i, j] = [Math.round(u), Math.round(v)]
        // Starting at the maximum means that a pixel near no road is skipped below.
        let distance = maxDistance
        // About a quarter of the road pieces between two crossings are left out at random, but
        // highways have no gaps.
        if (
          Math.abs(u - i) < maxDistance &&
          (highway || randomAt(i, Math.floor(v), level) > 0.25)
        ) {
          distance = Math.abs(u - i)
        }
        // Comparing with `distance` lets the nearer of two crossing roads win. The negative level
        // gives these roads gaps of their own.
        if (Math.abs(v - j) < distance && (highway || randomAt(j, Math.floor(u), -level) > 0.25)) {
          distance = Math.abs(v - j)
        }
        if (distance >= maxDistance) continue
        // Removes the cover of a road drawn earlier, so a coarser road replaces a finer one
        // instead of adding to it.
        const terrain = (pixels[index] ?? 0) % TERRAINS.length
        // Highways cross water, smaller roads stop there.
        if (terrain === WATER && !highway) continue
        // Fades over the outermost pixel. With a half width of 2, a pixel 1.4 away has a share of
        // 0.6, which rounds up to step 3, or level 7 on a highway.
        const share = Math.min(1, halfWidth - distance * spacing)
        const roadCover = Math.ceil(share * ROAD_COVER_STEPS) + (highway ? ROAD_COVER_STEPS : 0)
        pixels[index] = terrain + roadCover * TERRAINS.length
      }
    }
  }
}

const drawTile = (
  style: TileStyle,
  zoom: number,
  column: number,
  row: number,
  size: number,
): Buffer => {
  const pixels = drawTerrain(size, zoom, column, row)
  drawRoads(pixels, size, zoom, column, row)
  // Grid lines: the first row and column get the tinted colours.
  for (let offset = 0; offset < size; offset++) {
    for (const index of [offset, offset * size])
      pixels[index] = (pixels[index] ?? 0) + GRID_COLOUR_OFFSET
  }
  // The corner belongs to both lines and was shifted twice, to 90 or more, which is the text
  // colour or past the palette. This makes it tinted land.
  pixels[0] = GRID_COLOUR_OFFSET
  drawText(pixels, size, `${zoom}/${column}/${row}`)
  return encodePng(size, pixels, PALETTES[style])
}

const MAX_CACHED_TILES = 1000
/**
 * Shared by all callers in the process. The style and size are part of the key, as in
 * "light,3,5,2,false".
 */
const tileCache = new Map<string, Buffer>()

export const getMapTile = (
  style: TileStyle,
  zoom: number,
  column: number,
  row: number,
  doubleSize: boolean,
): Buffer => {
  const key = [style, zoom, column, row, doubleSize].join()
  let tile = tileCache.get(key)
  if (!tile) {
    tile = drawTile(style, zoom, column, row, doubleSize ? 512 : 256)
    // A map lists its keys in the order of insertion, so the first is the tile drawn longest ago.
    // Reading a tile does not renew its place.
    const oldestKey = tileCache.size >= MAX_CACHED_TILES ? tileCache.keys().next().value : undefined
    if (oldestKey !== undefined) tileCache.delete(oldestKey)
    tileCache.set(key, tile)
  }
  return tile
}
