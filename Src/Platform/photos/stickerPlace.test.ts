import { dragCorner, moveSticker, resizeSticker, scaleToFullSize } from './stickerPlace'

const placement = { x: 10, y: 0, side: 100, angle: 0 }

it('grows and turns as its corner is pulled', () => {
  const dragged = dragCorner(placement, { x: 60, y: 0 }, { x: 10, y: 100 }, 500)
  expect(dragged).toMatchObject({ x: 10, y: 0, side: 200 })
  expect(dragged.angle).toBeCloseTo(Math.PI / 2)
})

it('keeps a size that can be touched, and its middle on the photo', () => {
  expect(resizeSticker(placement, 0.01, 500).side).toBe(32)
  expect(resizeSticker(placement, 100, 500).side).toBe(500)
  expect(moveSticker(placement, -900, 30, { width: 300, height: 400 })).toMatchObject({
    x: -150,
    y: 30,
  })
})

it('has the same place in the full photo', () => {
  const shownSize = { width: 300, height: 400 }
  const fullSize = { width: 3000, height: 4000 }
  expect(scaleToFullSize(placement, shownSize, fullSize)).toEqual({
    x: 1600,
    y: 2000,
    side: 1000,
    angle: 0,
  })
})
