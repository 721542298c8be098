import { resolveImageUrl } from '@/Core/Network/baseUrls'
import { getFeedItemStableKey, mapBackendPosts, mapBackendPostToFeedItem } from './mapPost'
import type { FeedItem } from './records'
import { pageAuthor, photo, serverPost, video } from './testing/serverPosts'

const map = (fields: Record<string, unknown>) =>
  mapBackendPostToFeedItem(serverPost(fields)) as FeedItem

const at = resolveImageUrl

test('a post with photos', () => {
  expect(map({})).toMatchObject({
    id: 41,
    post_id: 'p-rain',
    createdAt: '2025-06-01T08:00:00.000Z',
    visibility: 'FRIENDS',
    postTemplateType: 'default',
    postDetails: 'Rain over the river',
    userDetails: {
      userId: 'u-sara',
      name: 'Sara Khatun',
      image: at('/media/sara.jpg'),
      is_page: false,
    },
    likeCount: '5',
    commentCount: '2',
    shareCount: '1',
    viewCount: '90',
    images: [at('/media/photo-1.jpg'), at('/media/photo-2.jpg')],
    primaryMediaMeta: { aspectRatio: 1.5 },
    reaction_type: 'LOVE',
    friendship_status: 'none',
    is_18_plus: false,
    moderation_status: 'APPROVED',
  })
})

test("a page's post names the page, though a person has the same number", () => {
  const { userDetails } = map(pageAuthor)
  expect(userDetails).toMatchObject({
    name: 'Rannaghor Diary',
    is_page: true,
    pageId: 7,
    userId: 7,
    image: '',
  })
  expect(map({ user: undefined, page_id: '42' }).userDetails).toMatchObject({
    pageId: 42,
    name: 'Unknown',
  })
  expect(map({ user: { first_name: 'Sara' } }).userDetails).toMatchObject({ name: 'Sara' })
})

test.each<[string, Record<string, unknown>, Partial<FeedItem>]>([
  ['the first usable count wins', { likeCount: '7', like_count: 12 }, { likeCount: '7' }],
  ['an accepted friend', { friendship_status: 'ACCEPTED' }, { friendship_status: 'friends' }],
  [
    'a new short video',
    { media: undefined, feelsData: { videoUrl: 'https://a.example/kite.mp4' } },
    {
      postTemplateType: 'feels',
      feelsData: expect.objectContaining({ videoUrl: 'https://a.example/kite.mp4' }),
    },
  ],
  [
    'a new short video whose entry has no address yet',
    {
      media: [{ id: 5, media_type: 'VIDEO', thumbnail_url: 'https://a.example/kite.jpg' }],
      feelsData: { videoUrl: 'https://a.example/kite.mp4' },
    },
    {
      media: [expect.objectContaining({ id: 5, media_url: 'https://a.example/kite.mp4' })],
      feelsData: expect.objectContaining({
        videoUrl: 'https://a.example/kite.mp4',
        videoThumbnail: 'https://a.example/kite.jpg',
      }),
    },
  ],
  ['a null count is none', { likeCount: null, like_count: 12 }, { likeCount: '12' }],
  [
    'a negative count is none',
    { likes_count: -3, _count: { likes: 5 }, view_count: null, views: '12' },
    { likeCount: '5', viewCount: '12' },
  ],
  [
    'reactions of one kind are added up',
    {
      reaction_counts: [
        { type: 'fav', count: 2 },
        { type: 'LOVE', count: 3 },
        { type: 'LIKE', count: 0 },
      ],
    },
    { reaction_counts: [{ type: 'LOVE', count: 5 }] },
  ],
  [
    'a bare total counts as the own reaction',
    { reaction_counts: [], reaction_type: ' haha ', likes_count: 4 },
    { reaction_type: 'HAHA', reaction_counts: [{ type: 'HAHA', count: 4 }] },
  ],
  ['a standing', { contestRank: '3', contestScore: 12 }, { contestRank: 3, contestScore: 12 }],
  ['a flag as text', { is_pinned: 'Yes' }, { is_pinned: true }],
])('%s', (_, fields, expected) => {
  expect(map(fields)).toMatchObject(expected)
})

describe('media', () => {
  test('a null entry is left out and the post stays', () => {
    expect(map({ media: [null, photo(1)] })).toMatchObject({
      images: [at('/media/photo-1.jpg')],
      media: [{ id: 1, media_type: 'PHOTO' }],
    })
  })

  test('a video plays from the address of the post and has no photos', () => {
    const post = map({ media: [video(3)], media_url: '/media/best.m3u8', layout: 'classic' })
    expect(post).toMatchObject({
      postTemplateType: 'classic',
      feelsData: {
        videoUrl: at('/media/best.m3u8'),
        videoThumbnail: at('/media/video-3.jpg'),
        thumbnailMeta: { aspectRatio: 0.5625 },
        id: 41,
      },
    })
    expect(post.images).toBeUndefined()
  })

  test('a Flick shows its front photo and its back photo', () => {
    const flickData = { frontImage: at('/media/photo-1.jpg'), backImage: at('/media/photo-2.jpg') }
    expect(map({ type: 'FLICK_THE_MOMENT' })).toMatchObject({
      postTemplateType: 'flick',
      flickData,
    })
    expect(map({ type: 'FLICK_THE_MOMENT', media: [photo(1)] })).toMatchObject({
      images: [flickData.frontImage],
    })
  })
})

test('a shared post comes along, a shared video with its still picture', () => {
  const shared = (fields: Record<string, unknown>) =>
    map({ media: [], original_post: serverPost(fields) }).originalPost

  expect(
    shared({ media: [video(3)], media_url: '/media/video-3.mp4', is_18_plus: true }),
  ).toMatchObject({
    id: 41,
    postTemplateType: 'feels',
    feelsData: { videoUrl: at('/media/video-3.mp4') },
    images: [at('/media/video-3.jpg')],
    is_18_plus: true,
  })
  const text = '{"text":"Hi","backgroundColor":"#ff0000"}'
  expect(shared({ media: [], content: text, layout: 'background' })).toMatchObject({
    postDetails: 'Hi',
    backgroundPostData: { backgroundColor: '#ff0000', textColor: 'white' },
  })
})

test('requests are read from their own record or from the post', () => {
  const blood = { blood_group: 'O-', contact_numbers: ['01711', '01811'] }
  expect(map({ type: 'BLOOD_REQUEST', blood_request: blood, location: 'Dhaka' })).toMatchObject({
    postCategory: 'blood',
    blood_request: { bag_count: 1, location: 'Dhaka', status: 'ACTIVE', contact: '01711, 01811' },
  })
  const rice = {
    title: 'Rice',
    is_free: false,
    price: 50,
    category: { name: 'Grain', type: 'FOOD' },
  }
  expect(map({ type: 'DONATION_REQUEST', product_request: rice })).toMatchObject({
    postCategory: 'food',
    product_request: { title: 'Rice', category: 'Grain', price: 50, quantity: 1, type: 'FOOD' },
  })
})

test('a page of posts keeps what can be read', () => {
  const log = jest.spyOn(console, 'error').mockImplementation(() => {})
  expect(mapBackendPosts([null, serverPost(), serverPost({ media: {} })])).toHaveLength(2)
  expect(log).toHaveBeenCalledTimes(1)
  expect(mapBackendPosts(undefined)).toEqual([])
  log.mockRestore()
})

test('the key of a post', () => {
  expect([{ id: 5, post_id: 0 }, { id: 5 }, {}].map(getFeedItemStableKey)).toEqual(['0', '5', ''])
})
