import { showsEnough, VisibleRows } from './visibleRows'

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

test('a row is told of once it stayed in view, and again only when something changes', () => {
  const told: string[][] = []
  const rows = new VisibleRows((keys) => told.push(keys))

  rows.update(['a'], 120)
  jest.advanceTimersByTime(60)
  rows.update(['a', 'b'], 120)
  jest.advanceTimersByTime(59)
  expect(told).toEqual([])
  jest.advanceTimersByTime(1)
  expect(told).toEqual([['a']])
  jest.advanceTimersByTime(60)
  expect(told).toEqual([['a'], ['a', 'b']])

  rows.update(['a', 'b'], 120)
  jest.advanceTimersByTime(500)
  expect(told).toHaveLength(2)

  rows.update(['b', 'c'], 120)
  expect(told.at(-1)).toEqual(['b'])
  rows.update(['b'], 120)
  jest.advanceTimersByTime(500)
  expect(told).toHaveLength(3)
})

test.each([
  ['more than half of it', { top: -30, bottom: 70 }, true],
  ['less than half of it', { top: -60, bottom: 40 }, false],
  ['the middle of a row that is taller than the window', { top: -900, bottom: 900 }, true],
  ['the end of such a row', { top: -1000, bottom: 200 }, false],
  ['a row without height', { top: 10, bottom: 10 }, false],
])('%s: %j', (_, row, expected) => {
  expect(showsEnough(row, { top: 0, bottom: 500 }, 50)).toBe(expected)
})

test('nothing is told after the end', () => {
  const tell = jest.fn()
  const rows = new VisibleRows(tell)
  rows.update(['a'], 120)
  rows.end()
  jest.advanceTimersByTime(500)
  expect(tell).not.toHaveBeenCalled()
})
