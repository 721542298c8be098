import { resolveImageUrl as at } from '@/Core/Network/addresses'
import { normalizeFeelsCacheEntries } from './feelEntries'
import { mapBackendPosts } from './mapPost'
import { pageAuthor, photo, serverPost, video } from './testing/serverPosts'

const clip = {
  media: [video(3)],
  media_url: '/media/video-3.mp4',
  likes_count: 120,
  music: {
    id: 4,
    music_id: 'm-rain',
    title: 'Rain',
    audio_url: '/a.mp3',
    user: { name: 'Ayesha' },
  },
}

const expected = {
  id: 'p-rain',
  video: at('/media/video-3.mp4'),
  thumbnail: at('/media/video-3.jpg'),
  postDate: '2025-06-01T08:00:00.000Z',
  userDetails: { name: 'Sara Khatun', userId: 'u-sara', image: at('/media/sara.jpg') },
  music: { musicKey: 'm-rain', owner: { name: 'Ayesha' } },
  likeCount: '120',
  viewCount: '120',
  postDetails: 'Rain over the river',
  is_liked: true,
  is_following: true,
}

test('server posts, post records and stored entries give the same short videos', () => {
  const posts = [serverPost(clip), serverPost({ media: [photo(1)] })]
  const entries = normalizeFeelsCacheEntries(posts)
  expect(entries).toMatchObject([expected])
  expect(normalizeFeelsCacheEntries(mapBackendPosts(posts))).toMatchObject([expected])
  expect(normalizeFeelsCacheEntries(JSON.parse(JSON.stringify(entries)))).toMatchObject([expected])
})

test("a page's video names its page, from the post or from the author that came with it", () => {
  const author = { name: ' ', is_page: true, userId: 7, pageId: 7 }
  const posts = [pageAuthor, { ...pageAuthor, userDetails: author }]
  expect(
    normalizeFeelsCacheEntries(posts.map((by) => serverPost({ ...clip, ...by }))),
  ).toMatchObject([
    { userDetails: { name: 'Rannaghor Diary', is_page: true, pageId: 7 } },
    { userDetails: { name: 'Unknown', is_page: true, pageId: 7 } },
  ])
})

test('stored entries without a video are left out, and what is no list is empty', () => {
  const stored = [{ id: 1, video: ' a.mp4 ', is_liked: 'yes' }, { id: 2, video: ' ' }, 'x']
  expect(normalizeFeelsCacheEntries(stored)).toMatchObject([
    { id: 1, video: 'a.mp4', is_liked: true, postDate: '', viewCount: '0' },
  ])
  expect(normalizeFeelsCacheEntries({ video: 'a.mp4' })).toEqual([])
})
