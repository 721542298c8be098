import { normalizeTicket } from './tickets'

const sent = { id: 4, tag: 'OTHER', description: 'Help', status: 'PENDING' }
const note = { id: 1, message: 'Hi', created_at: '2026-01-01' }

it.each<[string, object, object]>([
  ['photos under their other name', { media: ['a.jpg', null] }, { mediaUrls: ['a.jpg'] }],
  ['neither photos nor video', {}, { mediaUrls: [], videoUrl: null, notes: [] }],
  ['a topic that the app does not know', { tag: 'LOST_CAT' }, { tag: 'LOST_CAT' }],
  ['a note of the team', { notes: [{ ...note, is_staff: true }] }, { notes: [{ isStaff: true }] }],
  [
    'a note whose first word counts',
    { notes: [{ ...note, isStaff: false, is_staff: true }] },
    { notes: [{ isStaff: false, createdAt: '2026-01-01' }] },
  ],
  ['an odd note among others', { notes: [null, 'hi', note] }, { notes: [{ message: 'Hi' }] }],
])('reads %s', (_, fields, expected) => {
  expect(normalizeTicket({ ...sent, ...fields })).toMatchObject(expected)
})

it.each([null, 'a page', [], { tag: 'OTHER' }])('makes no ticket of %j', (value) => {
  expect(normalizeTicket(value)).toBeUndefined()
})
