import { type ApiResponse, FetchClient } from '@/Core/Network'
import { resolveImageUrl as at } from '@/Core/Network/addresses'
import { DEFAULT_MUSIC_IMAGE, mapMusicDetails, mapMusicItemToDisplay } from './mapMusic'
import { fetchMusicList } from './music'

const get = jest.spyOn(FetchClient, 'get')
beforeEach(() => get.mockReset())

const track = { id: 3, audio_url: '/a.mp3', title: 'Rain' }
const failure = (statusCode: number) => Object.assign(new Error('No'), { statusCode })

it.each<[string, (ApiResponse | Error)[], number, number | 'raises', boolean | null]>([
  ['an empty list ends the search', [{ success: true, responseObject: [] }], 1, 0, false],
  ['the second place', [failure(500), { responseObject: [track] }], 2, 1, false],
  ['a polite no', [{ success: false }, { success: false }, { songs: [track] }], 3, 1, false],
  ['a list within a record', [{ responseObject: { results: [track] } }], 1, 1, false],
  ['a full page without a word about more', [{ data: [track, track] }], 1, 2, true],
  ['more, by the server', [{ data: [track], pagination: { hasMore: true } }], 1, 1, true],
  ['entries without a sound', [{ data: [{ id: 1 }, null, track] }], 1, 1, true],
  ['three refusals', [failure(500), failure(500), failure(503)], 3, 'raises', null],
  ['a session that has ended', [failure(401)], 1, 'raises', null],
])('the list of sounds: %s', async (_, replies, calls, expected, hasMore) => {
  for (const reply of replies) {
    if (reply instanceof Error) get.mockRejectedValueOnce(reply)
    else get.mockResolvedValueOnce(reply)
  }
  const list = fetchMusicList({ limit: 2, search: ' rain ' })
  if (expected === 'raises') await expect(list).rejects.toBe(replies.at(-1))
  else {
    expect((await list).sounds).toHaveLength(expected)
    expect((await list).hasMore).toBe(hasMore)
  }
  expect(get).toHaveBeenCalledTimes(calls)
  expect(get.mock.calls[0]?.[0]).toContain('search=rain&q=rain')
})

it.each([
  [track, { audio: at('/a.mp3'), cover: DEFAULT_MUSIC_IMAGE, title: 'Rain', timeFrame: '0:00' }],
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
    { audio: 'https://a.test/b.mp3', title: 'Tea', cover: at('/c') },
  ],
  [
    { sourcePost: { thumbnail_url: '' }, thumbnail: '/t.jpg' },
    { title: '', cover: at('/t.jpg') },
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
  const use = { post_id: 'p-1', media_url: '/a.mp4', thumbnail_url: '/a.jpg' }
  const { usagePosts } = mapMusicDetails({ music: track, usagePosts: [use] })
  expect(usagePosts).toMatchObject([{ feelsData: { videoThumbnail: at('/a.jpg') } }])
  expect(usagePosts[0]?.images).toBeUndefined()
})
