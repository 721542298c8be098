import { mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { photo, serverPost, video } from '@/Services/Posts/reading/testing/serverPosts'
import { detailCardsOf } from './detailCards'

const cardsOf = (fields: Record<string, unknown>) =>
  detailCardsOf(mapBackendPosts([serverPost(fields)])[0] as FeedItem)

it.each([
  ['one photo', { media: [photo(1)] }, 1],
  ['text', { media: [] }, 1],
  ['a Flick', { type: 'FLICK_THE_MOMENT', media: [photo(1), photo(2)] }, 1],
  ['three photos', { media: [photo(1), photo(2), photo(3)] }, 3],
])('%s', (_, fields, count) => expect(cardsOf(fields)).toHaveLength(count))

it('shows each photo with its own size, text and likes, not those of the post', () => {
  const liked = { ...photo(2, 600, 900), caption: 'The boat', is_liked: true, _count: { likes: 4 } }
  const cards = cardsOf({ media: [photo(1), liked], reaction_type: null, comments_count: 3 })
  expect(cards.map(({ post, mediaId }) => [mediaId, post.postDetails, post.likeCount])).toEqual([
    [1, 'Rain over the river', '0'],
    [2, 'The boat', '4'],
  ])
  expect(cards[1]?.post).toMatchObject({
    is_liked: true,
    commentCount: '3',
    reaction_counts: undefined,
    images: [expect.stringContaining('photo-2')],
    primaryMediaMeta: { width: 600 },
  })
})

it('plays the video among photos, and only on its own card', () => {
  const cards = cardsOf({ media: [photo(1), video(3)] })
  expect(cards.map(({ post }) => [post.images?.length, Boolean(post.feelsData)])).toEqual([
    [1, false],
    [undefined, true],
  ])
})
