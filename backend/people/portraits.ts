import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { packPng } from '../outside/png'

const size = 240
/** Each pixel is the mean of so many by so many points, which keeps the edges smooth. */
const points = 2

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
  [72, 70, 74],
]

const pick = <T>(list: T[], number: number): T => list[number % list.length] as T

/** Everything is measured in parts of the picture's side. */
const round = (centreX: number, centreY: number, radiusX: number, radiusY = radiusX) => {
  return (x: number, y: number) =>
    ((x - centreX) / radiusX) ** 2 + ((y - centreY) / radiusY) ** 2 <= 1
}

function face(number: number, isWoman: boolean): Shape[] {
  const skin = pick(skins, number * 7)
  const hair = pick(hairs, number * 5 + 1)
  const cloth = pick(cloths, number * 3 + 2)
  const head = round(0.5, 0.43, 0.17, 0.205)
  const hairLine = round(0.5, 0.5, 0.2 + (number % 3) * 0.015, 0.2)
  const longHair = round(0.5, 0.47, 0.235, 0.285)
  const shortHair = round(0.5, 0.36, 0.185, 0.175)
  const scarf = isWoman && number % 3 === 0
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
      covers: (x, y) => y > 0.525 && round(0.5, 0.52, 0.05, 0.032)(x, y),
    },
  ]
}

/** Pages get a sign in place of a face: a leaf, a drop, a wheel or a bowl. */
function sign(number: number): Shape[] {
  const colour = pick(cloths, number)
  const white: Colour = [255, 255, 255]
  const disc = { colour, covers: round(0.5, 0.5, 0.38) }
  const drop = (x: number, y: number) =>
    round(0.5, 0.57, 0.16)(x, y) || (y > 0.24 && y < 0.57 && Math.abs(x - 0.5) < (y - 0.24) * 0.46)
  const wheel = (x: number, y: number) =>
    round(0.5, 0.5, 0.24)(x, y) &&
    (!round(0.5, 0.5, 0.19)(x, y) || Math.abs(x - 0.5) < 0.016 || Math.abs(y - 0.5) < 0.016)
  const bowl = (x: number, y: number) =>
    (y > 0.5 && round(0.5, 0.5, 0.24, 0.2)(x, y)) ||
    (y > 0.3 && y < 0.44 && [0.4, 0.5, 0.6].some((steam) => Math.abs(x - steam) < 0.014))
  const leaf = (x: number, y: number) =>
    round(0.38, 0.5, 0.24)(x, y) && round(0.62, 0.5, 0.24)(x, y) && Math.abs(x - 0.5) > 0.012
  return [disc, { colour: white, covers: pick([drop, wheel, leaf, bowl], number) }]
}

function draw(ground: Colour, shapes: Shape[]): Buffer {
  const indexes = new Map<string, number>()
  const palette: number[] = []
  const pixels = new Uint8Array(size * size)
  const colourAt = (x: number, y: number) =>
    shapes.findLast(({ covers }) => covers(x, y))?.colour ?? ground
  for (let pixel = 0; pixel < pixels.length; pixel += 1) {
    const sum: Colour = [0, 0, 0]
    for (let point = 0; point < points * points; point += 1) {
      const x = ((pixel % size) + ((point % points) + 0.5) / points) / size
      const y = (Math.floor(pixel / size) + (Math.floor(point / points) + 0.5) / points) / size
      colourAt(x, y).forEach((part, index) => {
        sum[index as 0] += part
      })
    }
    const colour = sum.map((part) => Math.round(part / (points * points)))
    const key = colour.join()
    const index = indexes.get(key) ?? indexes.size
    if (!indexes.has(key)) palette.push(...colour)
    indexes.set(key, index)
    pixels[pixel] = index
  }
  return packPng(size, pixels, Uint8Array.from(palette))
}

/** The pictures of the sample people and pages, drawn when they are first asked for. */
export function registerPortraits(server: Frame) {
  const drawn = new Map<string, Buffer>()
  const portrait = (name: string) => {
    const [, kind, digits] = /^(page-)?(\d{1,4})\.png$/.exec(name) ?? []
    if (!digits) throw new Refusal(404, 'There is no such picture.')
    const number = Number(digits)
    const women = [101, 103, 105, 106, 109]
    const isWoman = number > 200 ? number % 2 === 1 : women.includes(number)
    return draw(pick(grounds, number), kind ? sign(number) : face(number, isWoman))
  }
  server.http.get('/media/portraits/:name', async (request, reply) => {
    const { name = '' } = request.params as { name?: string }
    const picture = drawn.get(name) ?? portrait(name)
    drawn.set(name, picture)
    return reply.type('image/png').header('cache-control', 'public, max-age=3600').send(picture)
  })
}
