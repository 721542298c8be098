/*
 * Draws portraits for people and signs for pages as PNG pictures, without any image files. The
 * number in the requested name decides everything: mix and pick turn it into colours, face or sign
 * builds a stack of shapes, and draw turns the stack into pixels. The same name therefore gives
 * the same picture, and finished ones are kept in memory.
 */
import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { packPng } from '../outside/png'

const size = 192

type Colour = [number, number, number]
type Shape = { colour: Colour; covers: (x: number, y: number) => boolean }

const grounds: Colour[] = [
  [253, 224, 196],
  [198, 229, 217],
  [207, 219, 246],
  [250, 208, 214],
  [238, 226, 182],
  [221, 206, 240],
]
const skins: Colour[] = [
  [141, 85, 53],
  [177, 116, 77],
  [201, 143, 100],
  [120, 70, 44],
]
const cloths: Colour[] = [
  [15, 118, 110],
  [190, 58, 78],
  [58, 87, 176],
  [219, 133, 37],
  [109, 63, 150],
  [47, 125, 68],
]
const hairs: Colour[] = [
  [33, 26, 24],
  [54, 38, 31],
  [33, 26, 24],
  [54, 38, 31],
  [112, 108, 110],
]

/**
 * The number must not be negative, because % keeps the sign and the index would miss the list.
 */
const pick = <T>(list: T[], number: number): T => list[number % list.length] as T

/** A steady but mixed choice, so that neighbours in a list don't look alike. */
const mix = (number: number, salt: number) => {
  // Math.imul keeps the product within 32 bits. The last shift is unsigned, so the result is never
  // negative, as pick needs. A different salt gives the same number an independent choice for each
  // feature.
  const mixed = Math.imul(number * 31 + salt, 2654435761)
  return (mixed ^ (mixed >>> 15)) >>> 8
}

/** Everything is measured in parts of the picture's side. */
const round = (centreX: number, centreY: number, radiusX: number, radiusY = radiusX) => {
  return (x: number, y: number) =>
    ((x - centreX) / radiusX) ** 2 + ((y - centreY) / radiusY) ** 2 <= 1
}

/**
 * Shapes are listed from back to front, and y grows downwards. Hair or scarf comes first, so that
 * clothes, neck and head cover its middle; the fringe, eyes and mouth must follow the head to be
 * seen.
 */
function face(number: number, isWoman: boolean): Shape[] {
  const skin = pick(skins, mix(number, 1))
  const hair = pick(hairs, mix(number, 2))
  const cloth = pick(cloths, mix(number, 3))
  const head = round(0.5, 0.43, 0.17, 0.205)
  // The fringe is the part of the head above 0.4 that lies outside this ellipse. Its width has
  // three steps: 101 % 3 is 2, which gives 0.2 + 0.03 = 0.23.
  const hairLine = round(0.5, 0.5, 0.2 + (number % 3) * 0.015, 0.2)
  const longHair = round(0.5, 0.47, 0.235, 0.285)
  const shortHair = round(0.5, 0.36, 0.185, 0.175)
  const scarf = isWoman && mix(number, 4) % 3 === 0
  const mouth = round(0.5, 0.52, 0.05, 0.032)
  return [
    { colour: scarf ? cloth : hair, covers: isWoman ? longHair : shortHair },
    { colour: cloth, covers: round(0.5, 1.02, 0.36, 0.34) },
    { colour: skin, covers: (x, y) => Math.abs(x - 0.5) < 0.065 && y > 0.55 && y < 0.72 },
    { colour: skin, covers: round(0.5, 0.7, 0.066, 0.04) },
    { colour: skin, covers: head },
    { colour: hair, covers: (x, y) => head(x, y) && y < 0.4 && !hairLine(x, y) },
    { colour: hair, covers: round(0.435, 0.44, 0.016, 0.02) },
    { colour: hair, covers: round(0.565, 0.44, 0.016, 0.02) },
    {
      colour: [146, 56, 52],
      // Cutting the ellipse just below its centre leaves a strip from 0.525 to 0.552, flat on top
      // and curved below.
      covers: (x, y) => y > 0.525 && mouth(x, y),
    },
  ]
}

const parts = {
  bulb: round(0.5, 0.57, 0.16),
  rim: round(0.5, 0.5, 0.24),
  hole: round(0.5, 0.5, 0.19),
  bowl: round(0.5, 0.5, 0.24, 0.2),
  left: round(0.38, 0.5, 0.24),
  right: round(0.62, 0.5, 0.24),
}
/**
 * The order counts, because sign picks an entry by the page's number.
 */
const signs: [Colour, Shape['covers']][] = [
  // A bowl with its steam, a drop, a wheel and a leaf.
  [
    [219, 133, 37],
    (x, y) =>
      (y > 0.5 && parts.bowl(x, y)) ||
      (y > 0.3 && y < 0.44 && [0.4, 0.5, 0.6].some((steam) => Math.abs(x - steam) < 0.014)),
  ],
  [
    [190, 58, 78],
    (x, y) => parts.bulb(x, y) || (y > 0.24 && y < 0.57 && Math.abs(x - 0.5) < (y - 0.24) * 0.46),
  ],
  [
    [58, 87, 176],
    (x, y) =>
      parts.rim(x, y) &&
      (!parts.hole(x, y) || Math.abs(x - 0.5) < 0.016 || Math.abs(y - 0.5) < 0.016),
  ],
  [[47, 125, 68], (x, y) => parts.left(x, y) && parts.right(x, y) && Math.abs(x - 0.5) > 0.012],
]

/** Pages get a sign in place of a face. */
function sign(number: number): Shape[] {
  // Page 301 gets the first sign and 304 the fourth, then they repeat. 103 needs its own case,
  // since 103 - 301 is negative.
  const [colour, covers] = pick(signs, number === 103 ? 0 : number - 301)
  return [
    { colour, covers: round(0.5, 0.5, 0.38) },
    { colour: [255, 255, 255], covers },
  ]
}

/** Draws at twice the size and takes the mean of each four points, which keeps edges smooth. */
function draw(ground: Colour, shapes: Shape[]): Buffer {
  const fine = size * 2
  const seen = new Uint8Array(fine * fine)
  for (let y = 0; y < fine; y += 1)
    for (let x = 0; x < fine; x += 1) {
      let top = shapes.length
      // Searches from the front shape backwards and stops at the first that covers the middle of
      // this point. 0 means that none does, which matches the ground at index 0 of colours below.
      while (top > 0 && !shapes[top - 1]?.covers((x + 0.5) / fine, (y + 0.5) / fine)) top -= 1
      seen[y * fine + x] = top
    }

  const colours = [ground, ...shapes.map(({ colour }) => colour)]
  const palette: number[] = []
  const indexes = new Map<string, number>()
  const pixels = new Uint8Array(size * size)
  for (let pixel = 0; pixel < pixels.length; pixel += 1) {
    // Finds the upper left of the four fine points. Pixel 193 is column 1 of row 1, so its corner
    // is 1 * 2 * 384 + 2 = 770, and the four are 770, 771, 1154 and 1155.
    const corner = Math.floor(pixel / size) * 2 * fine + (pixel % size) * 2
    const four = [corner, corner + 1, corner + fine, corner + fine + 1].map((at) => seen[at] ?? 0)
    // Sorted, so that the same mixture in another arrangement shares one palette entry. The order
    // as text does no harm, because the mean doesn't depend on it.
    const key = four.sort().join()
    const index = indexes.get(key) ?? indexes.size
    // One byte per pixel, so a picture can use at most 256 different mixtures.
    pixels[pixel] = index
    if (indexes.has(key)) continue
    indexes.set(key, index)
    for (const part of [0, 1, 2] as const)
      palette.push(four.reduce((sum, shape) => sum + (colours[shape]?.[part] ?? 0), 0) / 4)
  }
  // Uint8Array drops fractions: three points of 253 and one of 15 have a mean of 193.5, stored as
  // 193.
  return packPng(size, pixels, Uint8Array.from(palette))
}

/** The pictures of the sample people and pages, drawn when they are first asked for. */
export function registerPortraits(server: Frame) {
  const drawn = new Map<string, Buffer>()
  const portrait = (name: string) => {
    // A name that doesn't match gives an empty list, so digits is undefined and the request ends
    // in the 404.
    const [, kind, digits] = /^(page-)?(\d{1,4})\.png$/.exec(name) ?? []
    if (!digits) throw new Refusal(404, 'There is no such picture.')
    const number = Number(digits)
    const women = [101, 103, 105, 106, 109]
    const isWoman = number > 200 ? number % 2 === 1 : women.includes(number)
    return draw(pick(grounds, mix(number, 5)), kind ? sign(number) : face(number, isWoman))
  }
  server.http.get('/media/portraits/:name', async (request, reply) => {
    const { name = '' } = request.params as { name?: string }
    // A refused name throws before the next line, so the map holds only pictures that were really
    // drawn.
    const picture = drawn.get(name) ?? portrait(name)
    drawn.set(name, picture)
    return reply.type('image/png').header('cache-control', 'public, max-age=3600').send(picture)
  })
}
