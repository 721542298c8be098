import type { PostCategoryMetadata } from '@/Services/Posts/reading/requestDetails'
import { type CreatePostPayload, newPostFields } from './newPost'

const post: CreatePostPayload = { text: 'বৃষ্টি', visibility: 'FRIENDS' }
const blood: PostCategoryMetadata = {
  bloodGroup: 'O-',
  location: 'Mirpur',
  neededDate: '2026-12-31',
}
const food: PostCategoryMetadata = { title: 'Khichuri', location: 'Mirpur', categoryId: 12 }
const request = (kind: 'blood' | 'food' | 'essentials', details: PostCategoryMetadata) => ({
  request: { kind, details },
})

it.each<[string, Partial<CreatePostPayload>, Record<string, string | undefined>]>([
  [
    'a plain text',
    {},
    { type: 'NORMAL', content: 'বৃষ্টি', visibility: 'FRIENDS', layout: undefined },
  ],
  [
    'a text on a colour',
    { colours: { backgroundColor: 'teal', textColor: 'white' } },
    {
      content: '{"text":"বৃষ্টি","backgroundColor":"teal","textColor":"white"}',
      layout: 'background',
      option: 'background',
    },
  ],
  ['a page speaks to everybody', { pageId: 103 }, { visibility: 'PUBLIC', pageId: '103' }],
  [
    'a blood request',
    request('blood', { ...blood, contact: '০১৭০০ ১, 01700 2\n', urgency: 'High', latitude: 0 }),
    {
      type: 'BLOOD_REQUEST',
      category: 'blood',
      bag_count: '1',
      needed_date: '2026-12-31T12:00:00',
      contact_numbers: '["01700 1","01700 2"]',
      urgency_level: 'HIGH',
      latitude: '0',
      content: 'বৃষ্টি',
    },
  ],
  [
    'free food',
    request('food', { ...food, price: '50', condition: 'NEW', contact: '017', quantity: '0' }),
    {
      type: 'DONATION_REQUEST',
      categoryId: '12',
      is_free: 'true',
      price: undefined,
      condition: undefined,
      quantity: '1',
      contact: '017',
      content: 'Khichuri\n\nবৃষ্টি',
    },
  ],
  [
    'an offer with a custom category',
    {
      text: '',
      ...request('essentials', {
        ...food,
        categoryId: -1,
        customCategory: ' Books ',
        isFree: false,
        price: '80',
        availableDate: '2027-01-02',
        availableTime: '18:30',
      }),
    },
    {
      categoryId: undefined,
      customCategory: 'Books',
      is_free: 'false',
      price: '80',
      condition: 'USED',
      available_until: '2027-01-02T18:30:00',
      content: 'Khichuri',
    },
  ],
])('sends %s', (_, fields, expected) => {
  expect(newPostFields({ ...post, ...fields })).toMatchObject(expected)
})
