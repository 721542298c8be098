import { type ApiResponse, FetchClient } from '@/Core/Network'
import { resolveImageUrl } from '@/Core/Network/baseUrls'
import { DEFAULT_MUSIC_IMAGE, mapMusicDetails, mapMusicItemToDisplay } from './mapMusic'
import { fetchMusicList } from './music'

const get = jest.spyOn(FetchClient, 'get')
beforeEach(() => get.mockReset())

const track = { id: 3, audio_url: '/a.mp3', title: 'Rain' }
const errorWithStatus = (statusCode: number) => Object.assign(new Error('No'), { statusCode })

it.each<[string, (ApiResponse | Error)[], number, number | 'raises', boolean | null]>([
  ['an empty list ends the search', [{ success: true, responseObject: [] }], 1, 0, false],
  ['the second place', [errorWithStatus(500), { responseObject: [track] }], 2, 1, false],
  ['a polite no', [{ success: false }, { success: false }, { songs: [track] }], 3, 1, false],
  ['a list within a record', [{ responseObject: { results: [track] } }], 1, 1, false],
  ['a full page without a word about more', [{ data: [track, track] }], 1, 2, true],
  ['more, by the server', [{ data: [track], pagination: { hasMore: true } }], 1, 1, true],
  ['entries without a sound', [{ data: [{ id: 1 }, null, track] }], 1, 1, true],
  [
    'three refusals',
    [errorWithStatus(500), errorWithStatus(500), errorWithStatus(503)],
    3,
    'raises',
    null,
  ],
  ['a session that has ended', [errorWithStatus(401)], 1, 'raises', null],
])('the list of sounds: %s', async (_, responses, calls, expected, hasMore) => {
  for (const response of responses) {
    if (response instanceof Error) get.mockRejectedValueOnce(response)
    else get.mockResolvedValueOnce(response)
  }
  const list = fetchMusicList({ limit: 2, search: ' rain ' })
  if (expected === 'raises') await expect(list).rejects.toBe(responses.at(-1))
  else {
    expect((await list).sounds).toHaveLength(expected)
    expect((await list).hasMore).toBe(hasMore)
  }
  expect(get).toHaveBeenCalledTimes(calls)
  expect(get.mock.calls[0]?.[0]).toContain('search=rain&q=rain')
})

it.each([
  [
    track,
    {
      audio: resolveImageUrl('/a.mp3'),
      cover: DEFAULT_MUSIC_IMAGE,
      title: 'Rain',
      timeFrame: '0:00',
    },
  ],
  [
    { ...track, id: {}, timeFrame: [1, 2] },
    { id: undefined, timeFrame: '0:00' },
  ],
  [
    {
      audio: 'https://a.test/b.mp3',
      title: ' ',
      sourcePost: { content: ' Tea ', media_url: '/c' },
    },
    { audio: 'https://a.test/b.mp3', title: 'Tea', cover: resolveImageUrl('/c') },
  ],
  [
    { sourcePost: { thumbnail_url: '' }, thumbnail: '/t.jpg' },
    { title: '', cover: resolveImageUrl('/t.jpg') },
  ],
  [
    { duration: '24', user: { user_id: 'u-1', name: 'Ayesha', image: 5 } },
    { durationSec: 24, artist: 'Ayesha', owner: { userId: 'u-1', image: undefined } },
  ],
  [{ timeFrame: '1:30' }, { timeFrame: '1:30', durationSec: 90 }],
  ['odd', { audio: '', title: '', artist: '' }],
])('%j becomes a sound', (raw, expected) => {
  expect(mapMusicItemToDisplay(raw)).toMatchObject(expected)
})

it('shows a small picture of each video that uses a sound, and no whole video', () => {
  const post = { post_id: 'p-1', media_url: '/a.mp4', thumbnail_url: '/a.jpg' }
  const { usagePosts } = mapMusicDetails({ music: track, usagePosts: [post] })
  expect(usagePosts).toMatchObject([{ feelsData: { videoThumbnail: resolveImageUrl('/a.jpg') } }])
  expect(usagePosts[0]?.images).toBeUndefined()
})
