import { VisibleRows } from './visibleRows'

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

test('nothing is told after the end', () => {
  const tell = jest.fn()
  const rows = new VisibleRows(tell)
  rows.update(['a'], 120)
  rows.end()
  jest.advanceTimersByTime(500)
  expect(tell).not.toHaveBeenCalled()
})
