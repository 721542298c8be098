import {
  dragFrame,
  findGrip,
  movePhoto,
  selectedPart,
  sizeToCover,
  sizeToFit,
  zoomAround,
} from './cropFrame'
import { partInPixels } from './photoSize'

const photo = { width: 4000, height: 3000 }
const frame = sizeToFit({ width: 800, height: 800 }, { width: 300, height: 500 })
const size = sizeToCover(photo, frame)
const start = { zoom: 1, x: 0, y: 0 }

it('starts with the largest part in the middle', () => {
  expect(frame).toEqual({ width: 300, height: 300 })
  expect(partInPixels(selectedPart(start, size, frame), photo)).toEqual({
    x: 500,
    y: 0,
    width: 3000,
    height: 3000,
  })
})

it.each([
  ['a drag to the right shows the left end', { x: 999 }, { x: 0, y: 0, width: 3000, height: 3000 }],
  ['a drag to the left the right end', { x: -999 }, { x: 1000, y: 0, width: 3000, height: 3000 }],
  [
    'the photo never gets smaller than the frame',
    { zoom: 0.1 },
    { x: 500, y: 0, width: 3000, height: 3000 },
  ],
  ['zoomed in, the middle stays', { zoom: 2 }, { x: 1250, y: 750, width: 1500, height: 1500 }],
])('keeps the frame full: %s', (_, change, part) => {
  const placement = movePhoto(start, change, size, frame)
  expect(partInPixels(selectedPart(placement, size, frame), photo)).toEqual(part)
})

it('zooms around the point between two fingers', () => {
  const focus = { x: 60, y: -40 }
  const pointAtFocus = ({ zoom, x, y }: typeof start) => [
    (focus.x - x) / zoom,
    (focus.y - y) / zoom,
  ]
  const placement = zoomAround(
    movePhoto(start, { zoom: 2, x: 10 }, size, frame),
    { zoom: 1.5, ...focus },
    size,
    frame,
  )
  expect(placement.zoom).toBe(3)
  const [wasX = 0, wasY = 0] = pointAtFocus(movePhoto(start, { zoom: 2, x: 10 }, size, frame))
  const [isX, isY] = pointAtFocus(placement)
  expect(isX).toBeCloseTo(wasX)
  expect(isY).toBeCloseTo(wasY)
})

const space = { width: 300, height: 400 }
const freeFrame = { x: 50, y: 100, width: 200, height: 200 }

it.each([
  ['a corner', [52, 98], [-20, 30], { x: 30, y: 130, width: 220, height: 170 }],
  ['the right side', [248, 200], [30, 99], { x: 50, y: 100, width: 230, height: 200 }],
  ['the middle', [150, 200], [10, 20], { x: 60, y: 120, width: 200, height: 200 }],
  [
    'the middle, out of the photo',
    [150, 200],
    [999, -999],
    { x: 100, y: 0, width: 200, height: 200 },
  ],
  ['a corner, past the other one', [52, 98], [999, 999], { x: 178, y: 228, width: 72, height: 72 }],
  [
    'a corner, out of the photo',
    [248, 299],
    [999, 999],
    { x: 50, y: 100, width: 250, height: 300 },
  ],
] as const)('drags a free frame at %s', (_, [x, y], [byX, byY], result) => {
  expect(dragFrame(freeFrame, findGrip(freeFrame, x, y), byX, byY, space)).toEqual(result)
})
