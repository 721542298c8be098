import { mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import {
  type CreatorPostSummary,
  creatorPostOf,
  figuresOf,
  mixCreatorPostsForDashboard,
} from './creatorPosts'
import { usualPost } from './usualPost'

const now = Date.parse('2026-12-31T12:00:00Z')
const ago = (days: number) => new Date(now - days * 86_400_000).toISOString()
const post = (id: number, fields: Partial<CreatorPostSummary> = {}): CreatorPostSummary => ({
  id,
  kind: 'photo',
  views: 100,
  reactions: 10,
  comments: 2,
  shares: 1,
  createdAt: ago(1),
  ...fields,
})

const [photo, clip] = ['https://m.test/a.jpg', 'https://m.test/a.MP4?v=1']
it.each([
  [{ caption: 'Tea' }, { kind: 'text', caption: 'Tea' }],
  [
    { caption: '', text: 'Tea', media: [], postMedia: [{ file_url: photo }] },
    { kind: 'photo', caption: 'Tea', thumbnail: photo },
  ],
  [{ attachments: [{ url: clip, poster: photo }] }, { kind: 'video', thumbnail: photo }],
  [{ media_urls: [photo] }, { kind: 'photo', thumbnail: photo }],
  [{ media_urls: [clip] }, { kind: 'video' }],
  [
    { content: 'Tea', media: [{ media_type: 'VIDEO', media_url: clip, thumbnail_url: photo }] },
    { kind: 'video', caption: 'Tea', thumbnail: photo },
  ],
  [
    { media: [{ media_url: photo }, { media_url: photo, thumbnail_url: '/small.jpg' }] },
    { kind: 'photo', thumbnail: expect.stringMatching(/small.jpg$/) },
  ],
  [
    { view_count: 0, views: 50, likeCount: 1, likes_count: 7, shareCount: 3 },
    { views: 50, reactions: 7, comments: 0, shares: 3 },
  ],
])('finds the words, the picture and the counts of %j', (raw, expected) => {
  expect(mapBackendPosts([usualPost({ id: 1, ...raw })]).map(creatorPostOf)).toMatchObject([
    expected,
  ])
})

it.each([
  [1, [1]],
  [2, [1, 2]],
  [3, [3, 2, 1]],
  [7, [7, 4, 6, 3, 5, 2, 1]],
])('mixes the best of %s posts with the others; higher ids have more shares', (length, order) => {
  const posts = Array.from({ length }, (_, at) => post(at + 1, { shares: at }))
  expect(mixCreatorPostsForDashboard(posts).map(({ id }) => id)).toEqual(order)
})

it('counts the posts of the chosen days, and knows when there may be others', () => {
  const posts = [
    post(1, { kind: 'video', views: 500 }),
    post(2, { createdAt: ago(20) }),
    post(3, { createdAt: ago(60) }),
    post(4, { createdAt: undefined }),
  ]
  const counted = ([7, 28, 90] as const).map((days) => {
    const { views, videoViews, posts: count } = figuresOf({ posts, isAll: true }, days, now)
    return [views, videoViews, count]
  })
  expect(counted).toEqual([
    [500, 500, 1],
    [600, 500, 2],
    [700, 500, 3],
  ])
  const recent = { posts: posts.slice(0, 2), isAll: false }
  expect(figuresOf(recent, 7, now).isPart).toBe(false)
  expect(figuresOf(recent, 28, now).isPart).toBe(true)
  recent.posts.push(post(5, { createdAt: ago(400), isPinned: true }))
  expect(figuresOf(recent, 28, now).isPart).toBe(true)
})
