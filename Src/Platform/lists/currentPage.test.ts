import { PageTracker } from './currentPage'

jest.useFakeTimers()

it('reports the page that stays in view with its current index, and the end once for each list', () => {
  const onPage = jest.fn()
  const onEnd = jest.fn()
  const onHalfVisible = jest.fn()
  const tracker = new PageTracker()
  const list = (keys: string[]) => ({ keys, onPage, onHalfVisible, onEnd, maxPagesLeft: 1 })

  const first = list(['a', 'b', 'c', 'd'])
  tracker.update(first, 0)
  jest.advanceTimersByTime(150)
  expect(onPage).toHaveBeenLastCalledWith('a', 0)
  expect(onEnd).not.toHaveBeenCalled()

  tracker.update(first, 0.9)
  jest.advanceTimersByTime(100)
  tracker.update(first, 1.9)
  tracker.update(first, 2)
  jest.advanceTimersByTime(150)
  expect(onPage.mock.calls.slice(1)).toEqual([['c', 2]])
  expect(onEnd).toHaveBeenCalledTimes(1)
  // `onHalfVisible` also gets "b", which was only scrolled past.
  expect(onHalfVisible.mock.calls.flat()).toEqual(['a', 'b', 'c'])

  const shorter = list(['c', 'd'])
  tracker.update(shorter, 0)
  tracker.update(shorter, 1)
  jest.advanceTimersByTime(150)
  expect(onPage.mock.calls.slice(2)).toEqual([
    ['c', 0],
    ['d', 1],
  ])
  expect(onEnd).toHaveBeenCalledTimes(2)
})
