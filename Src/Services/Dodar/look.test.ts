import {
  buildFeelsPreviewOverlays,
  buildFeelsVideoExportSettings,
  FEELS_FILTER_PRESETS,
  filterEffect,
  hasVisibleFeelsEffect,
} from './look'

test('the glow and the accent of each filter', () => {
  const layers = FEELS_FILTER_PRESETS.map(({ key }) => {
    const { toneGlow, accentOpacity } = buildFeelsPreviewOverlays(filterEffect(key))
    return [key, Number(toneGlow.toFixed(4)), Number(accentOpacity.toFixed(4))]
  })
  expect(layers).toEqual([
    ['original', 0, 0],
    ['vibe', 0.02, 0.036],
    ['pearl', 0.03, 0.054],
    ['mint', 0.0125, 0.0225],
    ['cinema', 0.0075, 0.0135],
    ['sunset', 0.0225, 0.0405],
    ['neon', 0.0275, 0.0495],
  ])
})

test('beauty works only while it is on', () => {
  const off = filterEffect('original')
  const on = { ...off, beautyEnabled: true }
  expect(hasVisibleFeelsEffect(off)).toBe(false)
  expect(hasVisibleFeelsEffect(on)).toBe(true)
  expect(buildFeelsPreviewOverlays(on).baseGlow).toBeCloseTo(0.063, 3)
  expect(buildFeelsVideoExportSettings(off)).toMatchObject({
    filterTint: '#000000',
    smoothAmount: 0,
  })
  expect(buildFeelsVideoExportSettings(on)).toMatchObject({ smoothAmount: 0.34, toneAmount: 0.26 })
})

test('an unknown filter has no preview, but still counts as an effect for the upload', () => {
  const odd = { ...filterEffect('original'), filterKey: 'lost' }
  expect(buildFeelsPreviewOverlays(odd).filterTint).toBe('transparent')
  expect(hasVisibleFeelsEffect(odd)).toBe(true)
})
