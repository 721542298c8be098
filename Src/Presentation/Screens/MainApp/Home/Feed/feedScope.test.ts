import { buildFeedScope } from './feedScope'

const coords = { lat: 23.75, lng: 90.39 }

it.each([
  [{ feedType: 'all' }, 'feed-filter:all::feed-type:all', {}],
  [
    { feedType: 'nearby', hiddenCategoryIds: [12, ' 3 ', ''] },
    'feed-filter:12|3::feed-type:nearby',
    { latitude: 23.75, longitude: 90.39 },
  ],
  [
    { feedType: 'blood', categoryIds: [] },
    'feed-filter:all::feed-type:blood',
    { type: 'BLOOD_REQUEST' },
  ],
  [
    { feedType: 'food', categoryIds: [31, '32', 'x', 0] },
    'feed-filter:all::feed-type:food',
    { categoryIds: [31, 32] },
  ],
])('builds the cache key and the query for %j', (input, key, query) => {
  expect(buildFeedScope({ coords, ...input })).toEqual({ key, query })
})
