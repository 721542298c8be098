import {
  aroundPlace,
  beginningWith,
  idsToLeaveOut,
  playersFor,
  unwatched,
  withoutFirst,
  withPage,
} from './videoList'
import type { FeelEntry } from './videoPosts'

const video = (key: string) =>
  ({ id: key, feelsData: { videoUrl: `/${key}.mp4` }, userDetails: {} }) as unknown as FeelEntry
const videos = (keys: string) => [...keys].map(video)
const keysOf = (list: FeelEntry[]) => list.map(({ id }) => id).join('')
const many = (from: number, to: number) =>
  Array.from({ length: to - from }, (_, at) => video(`${from + at}`))

it.each([
  ['new ones follow', 'abc', 'cde', 'abcde'],
  ['one that the server repeats comes once', 'a', 'bb', 'ab'],
  ['the first page', '', 'ab', 'ab'],
])('%s', (_, listed, page, expected) => {
  expect(keysOf(withPage(videos(listed), videos(page)))).toBe(expected)
})

it('stays the same list when the server only confirms it', () => {
  const listed = videos('abc')
  expect(withPage(listed, videos('cab'))).toBe(listed)
})

it.each([
  [59, 2, '2'],
  // The five videos before the one in view always stay.
  [6, 1, '1'],
  [0, 0, '0'],
])('a long list loses what lies well before video %i', (inView, dropped, first) => {
  const all = withoutFirst(many(0, 74), String(inView))
  expect([all.length, all[0]?.id]).toEqual([74 - dropped, first])
})

it('excludes listed videos first, then watched ones, as many as fit into a URL', () => {
  expect(idsToLeaveOut(['a', 'b'], new Set([1, 'b', 2]))).toEqual(['b', 'a', '2', '1'])
  const seen = Array.from({ length: 900 }, (_, at) => 4_000_000 + at)
  const ids = idsToLeaveOut(['a'], seen)
  expect([ids.length, ids[1]]).toEqual([600, '4000899'])
  expect(encodeURIComponent(ids.join()).length).toBeLessThanOrEqual(6000)
})

it.each([
  ['abc', ['b'], 'ac'],
  ['ab', ['a', 'b'], 'ab'],
])('leaves watched videos out of %s, unless all were watched', (list, seen, expected) => {
  expect(keysOf(unwatched(videos(list), new Set(seen)))).toBe(expected)
})

it.each([
  ['the one in view and the next two', 'abcde', { key: 'b', index: 1 }, 'bcd'],
  ['rows before it have gone', 'cde', { key: 'd', index: 3 }, 'de'],
  ['it has gone itself', 'acde', { key: 'b', index: 1 }, 'cde'],
  ['it was the last one', 'ab', { key: 'c', index: 2 }, 'b'],
  ['nothing is left', '', { key: 'a', index: 0 }, ''],
  ['the start', 'abcd', { index: 0 }, 'abc'],
])('which videos have a player: %s', (_, list, place, expected) => {
  expect(playersFor(videos(list), place).join('')).toBe(expected)
})

it('begins with an opened video, and keeps what lies around the one in view', () => {
  expect(keysOf(beginningWith(video('c'), videos('abcd')))).toBe('cabd')
  expect(keysOf(aroundPlace(videos('abcdefghijklmnopqrst'), 'h'))).toBe('cdefghijklmn')
})
