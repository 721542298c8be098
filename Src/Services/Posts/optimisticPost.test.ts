import { createOptimisticFeedItemFromDraft, type OptimisticPostInput } from './optimisticPost'

const createdAt = Date.parse('2025-06-01T08:00:00.000Z')
const create = (input: Partial<OptimisticPostInput>) =>
  createOptimisticFeedItemFromDraft({ createdAt, userDetails: { userId: 'u-1' }, ...input })

test('a new post shows as it was composed, with photos that lie on the phone', () => {
  const mediaItems = [
    { path: '/storage/a.jpg', type: 'image', caption: 'River' },
    { type: 'image' },
    { path: 'content://b', mime: 'image/png' },
  ]
  expect(create({ mediaItems, layout: 'modern', caption: 'Rain', category: 'post' })).toMatchObject(
    {
      id: `optimistic-${createdAt}`,
      createdAt: '2025-06-01T08:00:00.000Z',
      postTemplateType: 'modern',
      postDetails: 'Rain',
      userDetails: { name: 'You', userId: 'u-1' },
      images: ['file:///storage/a.jpg', 'content://b'],
      media: [{ id: 0, caption: 'River' }, { id: 2 }],
      moderation_status: 'PENDING',
    },
  )
})

test('a video decides the layout; so does a colour when none was chosen', () => {
  const mediaItems = [{ path: '/storage/a.MP4' }]
  expect(create({ postId: 981, mediaItems, layout: 'classic' })).toMatchObject({
    id: '981',
    post_id: '981',
    postTemplateType: 'feels',
    feelsData: { videoUrl: 'file:///storage/a.MP4', videoThumbnail: 'file:///storage/a.MP4' },
  })
  expect(create({ layout: 'default', categoryMetadata: { bgColor: '#00ff00' } })).toMatchObject({
    postTemplateType: 'backgroundPost',
    backgroundPostData: { backgroundColor: '#00ff00', textColor: 'white' },
  })
})

test.each<[string, Record<string, unknown>, object]>([
  ['blood', { units: 2 }, { blood_request: undefined }],
  [
    'blood',
    { bloodGroup: 'O-', units: '2.7', contact: ' 01711 ' },
    { blood_request: { bag_count: 2, contact_numbers: ['01711'], location: '' } },
  ],
  ['blood', { bloodGroup: 'O-', units: 'many' }, { blood_request: { bag_count: 1 } }],
  [
    'food',
    { foodType: 'Rice', price: 150 },
    {
      product_request: {
        title: 'Rice',
        category: 'Rice',
        is_free: false,
        price: 150,
        type: 'FOOD',
      },
    },
  ],
  [
    'essentials',
    { itemName: 'Books', condition: 'USED', price: 'none' },
    { product_request: { title: 'Books', condition: 'USED', is_free: true, type: 'PRODUCT' } },
  ],
])('the request of a %s post with %j', (category, categoryMetadata, expected) => {
  const { blood_request, product_request } = create({ category, categoryMetadata })
  expect({ blood_request, product_request }).toMatchObject(expected)
})
