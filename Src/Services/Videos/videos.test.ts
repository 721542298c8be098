import type { NetworkState } from '@/Platform/network/network.types'
import { normalizeVideoPlaybackUrl } from './videoAddress'

jest.mock('@/Platform/players/warmVideo', () => ({ warmVideo: jest.fn(() => () => {}) }))
jest.mock('@/Platform/network/network', () => ({ networkState: jest.fn() }))

test.each([
  ['https://m.test/a/playlist.m3u8/', 'https://m.test/a/playlist.m3u8'],
  ['https://m.test/a/list.M3U8/720p/part1?t=1/2', 'https://m.test/a/list.M3U8?t=1/2'],
  ['https://m.test/a/list.m3u8?x=b.m3u8/', 'https://m.test/a/list.m3u8?x=b.m3u8/'],
  ['https://m.test/clip.mp4', 'https://m.test/clip.mp4'],
])('%s is played from %s', (address, expected) => {
  expect(normalizeVideoPlaybackUrl(address)).toBe(expected)
})

test.each<[string, NetworkState, string[]]>([
  ['on a good network the last one asked for', { type: 'cellular', generation: '4g' }, ['b']],
  ['none on a slow network', { type: 'cellular', generation: '2g' }, []],
])('loads ahead %s, and each once', async (_, network, expected) => {
  jest.useFakeTimers()
  jest.resetModules()
  const { networkState } = require('@/Platform/network/network') as { networkState: jest.Mock }
  const { warmVideo } = require('@/Platform/players/warmVideo') as { warmVideo: jest.Mock }
  const { warmNextVideo } = require('./warmNextVideo') as typeof import('./warmNextVideo')
  networkState.mockResolvedValue(network)
  for (const address of ['a', 'b']) warmNextVideo(address)
  await jest.advanceTimersByTimeAsync(1000)
  warmNextVideo(undefined)
  warmNextVideo('b')
  await jest.advanceTimersByTimeAsync(1000)
  expect(warmVideo.mock.calls.map(([address]) => address)).toEqual(expected)
  jest.useRealTimers()
})
