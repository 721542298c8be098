import type { ContentCategory } from '@/Services/Categories/ContentCategory'
import { type PrivacySettings, parsePrivacy } from '@/Services/Users/privacy'
import { applyEdits, findChanges, offeredCategories, type PrivacyEdits } from './privacyForm'

const raw = {
  is_private_profile: false,
  allow_messages_from: 'NO_ONE',
  who_can_see_followers: 'FRIENDS_ONLY',
  feed_filter_categories: [3, 7],
}
const settings = parsePrivacy(raw) as PrivacySettings

it.each<[string, object, object]>([
  [
    'the older value for friends',
    { allow_messages_from: 'friends' },
    { allow_messages_from: 'FRIENDS_ONLY' },
  ],
  ['a closed inbox', {}, { allow_messages_from: 'NO_ONE' }],
  [
    'an unknown value for who may send messages',
    { allow_messages_from: 'Followers' },
    { allow_messages_from: 'Followers' },
  ],
  [
    'an account that was never private',
    { is_private_profile: null },
    { is_private_profile: false },
  ],
  ['an unknown audience', {}, { who_can_see_followers: 'FRIENDS_ONLY' }],
  [
    'missing settings as their defaults',
    {},
    { who_can_see_friends: 'EVERYONE', allow_friend_requests: 'EVERYONE' },
  ],
  ['a broken list of filters', { feed_filter_categories: 'none' }, { feed_filter_categories: [] }],
])('reads %s', (_, fields, expected) => {
  expect(parsePrivacy({ ...raw, ...fields })).toMatchObject(expected)
})

it.each([undefined, '<html>', {}, { message: 'Done' }])('reads no settings out of %j', (response) =>
  expect(parsePrivacy(response)).toBeUndefined(),
)

it.each<[string, PrivacyEdits, Partial<PrivacySettings>]>([
  ['nothing', {}, {}],
  ['what was changed back', { is_private_profile: false, filters: { 3: true, 9: false } }, {}],
  ['one value', { is_private_profile: true }, { is_private_profile: true }],
  ['filters', { filters: { 3: false, 9: true } }, { feed_filter_categories: ['7', '9'] }],
])('finds what differs: %s', (_, edits, expected) =>
  expect(findChanges(settings, edits)).toEqual(expected),
)

it('merges the edits into settings that another phone has changed meanwhile', () => {
  const newerSettings: PrivacySettings = {
    ...settings,
    allow_messages_from: 'EVERYONE',
    feed_filter_categories: ['7', '8'],
  }
  const edits = { is_private_profile: true, filters: { 7: false, 9: true } }
  expect(applyEdits(newerSettings, edits)).toEqual({
    ...newerSettings,
    is_private_profile: true,
    feed_filter_categories: ['8', '9'],
  })
})

it('offers no sensitive category; harmless ones below a sensitive one are offered', () => {
  const category = (name: string, more: Partial<ContentCategory> = {}) => ({
    id: name,
    name,
    ...more,
  })
  const tree = [
    category('Art', { children: [category('Sensitive art'), category('Clay')] }),
    category('Night', { is_sensitive: true, children: [category('Stars')] }),
    category('Films 18+'),
  ]
  expect(offeredCategories(tree).map(({ name }) => name)).toEqual(['Art', 'Clay', 'Stars'])
})
