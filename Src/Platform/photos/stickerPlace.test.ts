import { inFullSize, pulled, resized, shifted } from './stickerPlace'

const place = { x: 10, y: 0, side: 100, angle: 0 }

it('grows and turns as its corner is pulled', () => {
  const turned = pulled(place, { x: 60, y: 0 }, { x: 10, y: 100 }, 500)
  expect(turned).toMatchObject({ x: 10, y: 0, side: 200 })
  expect(turned.angle).toBeCloseTo(Math.PI / 2)
})

it('keeps a size that can be touched, and its middle on the photo', () => {
  expect(resized(place, 0.01, 500).side).toBe(32)
  expect(resized(place, 100, 500).side).toBe(500)
  expect(shifted(place, -900, 30, { width: 300, height: 400 })).toMatchObject({ x: -150, y: 30 })
})

it('has the same place in the full photo', () => {
  const shown = { width: 300, height: 400 }
  const full = { width: 3000, height: 4000 }
  expect(inFullSize(place, shown, full)).toEqual({ x: 1600, y: 2000, side: 1000, angle: 0 })
})
