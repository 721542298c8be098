import { mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import {
  type CreatorPostSummary,
  mixCreatorPostsForDashboard,
  sumFigures,
  toCreatorPost,
} from './creatorPosts'
import { normalizeOwnPost } from './normalizeOwnPost'

const now = Date.parse('2026-12-31T12:00:00Z')
const daysAgo = (days: number) => new Date(now - days * 86_400_000).toISOString()
const post = (id: number, fields: Partial<CreatorPostSummary> = {}): CreatorPostSummary => ({
  id,
  kind: 'photo',
  views: 100,
  reactions: 10,
  comments: 2,
  shares: 1,
  createdAt: daysAgo(1),
  ...fields,
})

const [photoUrl, videoUrl] = ['https://m.test/a.jpg', 'https://m.test/a.MP4?v=1']
it.each([
  [{ caption: 'Tea' }, { kind: 'text', caption: 'Tea' }],
  [
    { caption: '', text: 'Tea', media: [], postMedia: [{ file_url: photoUrl }] },
    { kind: 'photo', caption: 'Tea', thumbnail: photoUrl },
  ],
  [{ attachments: [{ url: videoUrl, poster: photoUrl }] }, { kind: 'video', thumbnail: photoUrl }],
  [{ media_urls: [photoUrl] }, { kind: 'photo', thumbnail: photoUrl }],
  [{ media_urls: [videoUrl] }, { kind: 'video' }],
  [
    {
      content: 'Tea',
      media: [{ media_type: 'VIDEO', media_url: videoUrl, thumbnail_url: photoUrl }],
    },
    { kind: 'video', caption: 'Tea', thumbnail: photoUrl },
  ],
  [
    { media: [{ media_url: photoUrl }, { media_url: photoUrl, thumbnail_url: '/small.jpg' }] },
    { kind: 'photo', thumbnail: expect.stringMatching(/small.jpg$/) },
  ],
  [
    { view_count: 0, views: 50, likeCount: 1, likes_count: 7, shareCount: 3 },
    { views: 50, reactions: 7, comments: 0, shares: 3 },
  ],
])('finds the words, the picture and the counts of %j', (raw, expected) => {
  expect(mapBackendPosts([normalizeOwnPost({ id: 1, ...raw })]).map(toCreatorPost)).toMatchObject([
    expected,
  ])
})

it.each([
  [1, [1]],
  [2, [1, 2]],
  [3, [3, 2, 1]],
  [7, [7, 4, 6, 3, 5, 2, 1]],
])('mixes the best of %s posts with the others; higher ids have more shares', (length, order) => {
  const posts = Array.from({ length }, (_, index) => post(index + 1, { shares: index }))
  expect(mixCreatorPostsForDashboard(posts).map(({ id }) => id)).toEqual(order)
})

it('counts the posts of the chosen days, and knows when there may be others', () => {
  const posts = [
    post(1, { kind: 'video', views: 500 }),
    post(2, { createdAt: daysAgo(20) }),
    post(3, { createdAt: daysAgo(60) }),
    post(4, { createdAt: undefined }),
  ]
  const figures = ([7, 28, 90] as const).map((days) => {
    const { views, videoViews, posts: count } = sumFigures({ posts, isComplete: true }, days, now)
    return [views, videoViews, count]
  })
  expect(figures).toEqual([
    [500, 500, 1],
    [600, 500, 2],
    [700, 500, 3],
  ])
  const recent = { posts: posts.slice(0, 2), isComplete: false }
  expect(sumFigures(recent, 7, now).isIncomplete).toBe(false)
  expect(sumFigures(recent, 28, now).isIncomplete).toBe(true)
  recent.posts.push(post(5, { createdAt: daysAgo(400), isPinned: true }))
  expect(sumFigures(recent, 28, now).isIncomplete).toBe(true)
})
