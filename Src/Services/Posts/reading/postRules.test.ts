import { getPostCategory } from './postCategory'
import {
  getPostTemplateType,
  parseBackgroundPostData,
  parseBackgroundPostText,
} from './postTemplate'
import { photo, video } from './testing/serverPosts'

const coloured = '{"text":"Hi","bgColor":"#00ff00"}'

test.each<[string, Record<string, unknown>, string]>([
  ['a Flick, whatever else it says', { type: 'FLICK_THE_MOMENT', option: 'classic' }, 'flick'],
  ['a request', { type: 'BLOOD_REQUEST', layout: 'modern', media: [video(1)] }, 'default'],
  ['a chosen layout, in any case', { option: 'Modern' }, 'modern'],
  [
    'the layout of the edit history',
    { edit_history: { post_layout: 'Background' } },
    'backgroundPost',
  ],
  ['an empty option before a layout', { option: '', layout: 'classic' }, 'default'],
  ['text with colours', { content: coloured }, 'backgroundPost'],
  ['text with colours and a photo', { content: coloured, media: [photo(1)] }, 'default'],
  ['text that only begins like JSON', { content: '{ hello' }, 'default'],
  ['text without a colour', { content: '{"text":"Hi","bgColor":""}' }, 'default'],
  ['a video', { media: [photo(1), video(2)] }, 'feels'],
  ['photos', { media: [photo(1)] }, 'default'],
])('template of %s', (_, post, template) => {
  const media = (post.media ?? []) as unknown[]
  expect(getPostTemplateType(post.type ?? 'NORMAL', media, post)).toBe(template)
})

test('colours and text of a coloured post', () => {
  const green = { backgroundColor: '#00ff00', textColor: 'white' }
  const metadata = { background_color: '#123456', text_color: 'black' }
  expect(parseBackgroundPostData({ content: coloured })).toEqual(green)
  expect(parseBackgroundPostData({ content: coloured, category_metadata: metadata })).toEqual({
    backgroundColor: '#123456',
    textColor: 'black',
  })
  expect(parseBackgroundPostData({ content: 'Hi' })).toBeUndefined()
  expect([coloured, '{ hello', '{"a":1}', '7'].map(parseBackgroundPostText)).toEqual([
    'Hi',
    '{ hello',
    '{"a":1}',
    '7',
  ])
})

const offer = 'DONATION_REQUEST'

test.each<[string | undefined, Record<string, unknown>]>([
  ['blood', { type: 'BLOOD_REQUEST', category: 'food' }],
  ['food', { type: offer, product_request: { foodCategoryId: 7 } }],
  ['food', { type: offer, product_request: { category: { slug: 'rice', type: 'FOOD' } } }],
  ['food', { type: offer, category: { slug: 'street-food' } }],
  ['essentials', { type: offer, category: 'Essential' }],
  ['essentials', { type: offer, category: 'Baby products' }],
  [undefined, { type: offer }],
  ['art', { category: { id: 3, name: ' Art ' } }],
  ['31', { category: 31 }],
  ['travel', { category: {}, ai_category: 'Travel' }],
  ['books', { product_request: { productCategory: { name: 'Books' } } }],
])('category %s', (category, post) => {
  expect(getPostCategory(post.type ?? 'NORMAL', post)).toBe(category)
})
