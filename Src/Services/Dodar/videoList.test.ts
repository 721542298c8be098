import {
  appendPage,
  dropFirst,
  idsToExclude,
  keysWithPlayer,
  moveToStart,
  preferUnwatched,
  videosAround,
} from './videoList'
import type { FeelEntry } from './videoPosts'

const createVideo = (key: string) =>
  ({ id: key, feelsData: { videoUrl: `/${key}.mp4` }, userDetails: {} }) as unknown as FeelEntry
const createVideos = (keys: string) => [...keys].map(createVideo)
const keysOf = (list: FeelEntry[]) => list.map(({ id }) => id).join('')
const createMany = (from: number, to: number) =>
  Array.from({ length: to - from }, (_, index) => createVideo(`${from + index}`))

it.each([
  ['new ones follow', 'abc', 'cde', 'abcde'],
  ['one that the server repeats comes once', 'a', 'bb', 'ab'],
  ['the first page', '', 'ab', 'ab'],
])('%s', (_, current, page, expected) => {
  expect(keysOf(appendPage(createVideos(current), createVideos(page)))).toBe(expected)
})

it('stays the same list when the server only confirms it', () => {
  const current = createVideos('abc')
  expect(appendPage(current, createVideos('cab'))).toBe(current)
})

it.each([
  [59, 2, '2'],
  // The five videos before the one in view always stay.
  [6, 1, '1'],
  [0, 0, '0'],
])('a long list loses what lies well before video %i', (currentKey, dropped, first) => {
  const all = dropFirst(createMany(0, 74), String(currentKey))
  expect([all.length, all[0]?.id]).toEqual([74 - dropped, first])
})

it('excludes listed videos first, then watched ones, as many as fit into a URL', () => {
  expect(idsToExclude(['a', 'b'], new Set([1, 'b', 2]))).toEqual(['b', 'a', '2', '1'])
  const watched = Array.from({ length: 900 }, (_, index) => 4_000_000 + index)
  const ids = idsToExclude(['a'], watched)
  expect([ids.length, ids[1]]).toEqual([600, '4000899'])
  expect(encodeURIComponent(ids.join()).length).toBeLessThanOrEqual(6000)
})

it.each([
  ['abc', ['b'], 'ac'],
  ['ab', ['a', 'b'], 'ab'],
])('leaves watched videos out of %s, unless all were watched', (list, watched, expected) => {
  expect(keysOf(preferUnwatched(createVideos(list), new Set(watched)))).toBe(expected)
})

it.each([
  ['the one in view and the next two', 'abcde', { key: 'b', index: 1 }, 'bcd'],
  ['rows before it have gone', 'cde', { key: 'd', index: 3 }, 'de'],
  ['it has gone itself', 'acde', { key: 'b', index: 1 }, 'cde'],
  ['it was the last one', 'ab', { key: 'c', index: 2 }, 'b'],
  ['nothing is left', '', { key: 'a', index: 0 }, ''],
  ['the start', 'abcd', { index: 0 }, 'abc'],
])('which videos have a player: %s', (_, list, position, expected) => {
  expect(keysWithPlayer(createVideos(list), position).join('')).toBe(expected)
})

it('begins with an opened video, and keeps what lies around the one in view', () => {
  expect(keysOf(moveToStart(createVideo('c'), createVideos('abcd')))).toBe('cabd')
  expect(keysOf(videosAround(createVideos('abcdefghijklmnopqrst'), 'h'))).toBe('cdefghijklmn')
})
