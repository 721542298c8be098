import { mapBackendPostToFeedItem } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { serverPost } from '@/Services/Posts/reading/testing/serverPosts'
import { applyReaction, mergeListChanges, type ReactionState, readEngagement } from './engagement'
import { topReactionIcons } from './reactionKinds'

const state = (
  reactionType: string | null,
  likeCount: number,
  counts: Record<string, number>,
): ReactionState => ({
  liked: reactionType !== null,
  likeCount,
  reactionType,
  reactionCounts: Object.entries(counts).map(([type, count]) => ({ type, count })),
})

test.each<[string, ReactionState, string | null, ReactionState]>([
  ['the first one', state(null, 0, {}), 'LOVE', state('LOVE', 1, { LOVE: 1 })],
  ['one more', state(null, 3, { LOVE: 3 }), 'LOVE', state('LOVE', 4, { LOVE: 4 })],
  ['another kind', state('LOVE', 3, { LOVE: 3 }), 'HAHA', state('HAHA', 3, { LOVE: 2, HAHA: 1 })],
  [
    'the last of its kind goes',
    state('WOW', 2, { WOW: 1, SAD: 1 }),
    null,
    state(null, 1, { SAD: 1 }),
  ],
  ['the same kind', state('WOW', 2, { SAD: 1 }), 'WOW', state('WOW', 2, { SAD: 1 })],
  ['never below none', state('LOVE', 0, {}), null, state(null, 0, {})],
])('reacting: %s', (_, previous, kind, expected) => {
  expect(applyReaction(previous, kind)).toEqual(expected)
})

test.each<[string[], ReactionState]>([
  [['LOVE', 'LIKE', 'HAHA'], state(null, 6, { HAHA: 1, LIKE: 2, LOVE: 2, SAD: 1 })],
  [['LOVE'], state(null, 5, {})],
  [['WOW', 'SAD'], state('SAD', 4, { WOW: 3 })],
  [[], state(null, 0, {})],
])('the summary shows %j', (kinds, reactions) => {
  expect(topReactionIcons(reactions)).toEqual(kinds)
})

test('new data from the list does not undo what the viewer has just done', () => {
  const post = mapBackendPostToFeedItem(serverPost()) as FeedItem
  const before = readEngagement(post)
  const voted = { ...before, voted: true, voteCount: 4 }
  const liked = readEngagement({ ...post, is_liked: false, likeCount: '4' })
  expect(mergeListChanges(voted, before, liked)).toMatchObject({
    voted: true,
    voteCount: 4,
    liked: false,
    likeCount: 4,
  })
})
