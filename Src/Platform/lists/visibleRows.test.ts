import { percentInView, VisibleRows } from './visibleRows'

const fullyVisible = (...keys: string[]) => keys.map((key) => ({ key, percent: 100 }))

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

test('a row is reported once it has stayed in view, and again only when something changes', () => {
  const reports: string[][] = []
  const rows = new VisibleRows((keys) => reports.push(keys))

  rows.update(fullyVisible('a'), 120)
  jest.advanceTimersByTime(60)
  rows.update(fullyVisible('a', 'b'), 120)
  jest.advanceTimersByTime(59)
  expect(reports).toEqual([])
  jest.advanceTimersByTime(1)
  expect(reports).toEqual([['a']])
  jest.advanceTimersByTime(60)
  expect(reports).toEqual([['a'], ['a', 'b']])

  rows.update(fullyVisible('a', 'b'), 120)
  jest.advanceTimersByTime(500)
  expect(reports).toHaveLength(2)

  rows.update(fullyVisible('b', 'c'), 120)
  expect(reports.at(-1)).toEqual(['b'])
  rows.update(fullyVisible('b'), 120)
  jest.advanceTimersByTime(500)
  expect(reports).toHaveLength(3)
})

test.each([
  ['a part of it', { top: -30, bottom: 70 }, 70],
  ['the middle of a row that is taller than the window', { top: -900, bottom: 900 }, 100],
  ['the end of such a row', { top: -1000, bottom: 200 }, 40],
  ['a row without height', { top: 10, bottom: 10 }, 0],
])('%s: %j', (_, row, expected) => {
  expect(percentInView(row, { top: 0, bottom: 500 })).toBe(expected)
})

test('the row that shows most comes first, also when the same rows stay in view', () => {
  const order: string[] = []
  const rows = new VisibleRows((_, byShare) => order.push(byShare.join('')))
  const show = (a: number, b: number) =>
    rows.update(
      [
        { key: 'a', percent: a },
        { key: 'b', percent: b },
      ],
      0,
    )
  show(90, 60)
  show(80, 70)
  show(70, 80)
  show(75, 75)
  expect(order).toEqual(['ab', 'ba', 'ab'])
})

test('nothing is reported after end() was called', () => {
  const report = jest.fn()
  const rows = new VisibleRows(report)
  rows.update(fullyVisible('a'), 120)
  rows.end()
  jest.advanceTimersByTime(500)
  expect(report).not.toHaveBeenCalled()
})
