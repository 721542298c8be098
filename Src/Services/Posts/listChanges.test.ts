import {
  changeAuthor,
  changePhotoReaction,
  changeReaction,
  changeVote,
  isBy,
  isPost,
  putBack,
  without,
} from './listChanges'
import { getFeedItemStableKey, mapBackendPosts } from './mapPost'
import { authorKey } from './postAuthor'
import type { FeedItem, ReactionCount } from './records'
import { pageAuthor, serverPost } from './testing/serverPosts'

const postsOf = (...keys: string[]) =>
  mapBackendPosts(keys.map((post_id, at) => serverPost({ id: at + 1, post_id })))
const keysOf = (posts: FeedItem[]) => posts.map(getFeedItemStableKey).join('')

describe('a reaction', () => {
  const reactions = (post?: FeedItem) => [
    post?.is_liked,
    post?.likeCount,
    post?.reaction_type,
    post?.reaction_counts?.map(({ type, count }) => type + count).join(' '),
  ]
  const fresh = { is_liked: false, reaction_type: null, likes_count: 2 }
  const own = { is_liked: true, reaction_type: 'LOVE', likes_count: 1 }

  it.each<[string, object, [boolean, string | null, ReactionCount[]?], unknown[]]>([
    [
      'takes the place of all counts',
      { ...fresh, reaction_counts: [{ type: 'SAD', count: 2 }] },
      [
        true,
        'like',
        [
          { type: 'LIKE', count: 2 },
          { type: ' like', count: 1 },
          { type: '', count: 5 },
          { type: 'WOW', count: 0 },
        ],
      ],
      [true, '3', 'LIKE', 'LIKE3'],
    ],
    ['leaves none behind', own, [false, null, []], [false, '0', null, '']],
    ['counts by itself without counts', fresh, [true, null], [true, '3', 'LOVE', 'LOVE2']],
    ['never counts below zero', { ...own, likes_count: 0 }, [false, null], [false, '0', null, '']],
    ['that changes its kind counts once', own, [true, 'HAHA'], [true, '1', 'HAHA', 'LOVE1']],
  ])('%s', (_, before, report, after) => {
    const posts = mapBackendPosts([serverPost({ reaction_counts: undefined, ...before })])
    expect(reactions(changeReaction(posts, 'p-rain', ...report)[0])).toEqual(after)
  })

  it('renews one record, so that one card is drawn again', () => {
    const posts = postsOf('a', 'b', 'c')
    const changed = changeReaction(posts, 'b', false, null)
    expect(changed.map((post, at) => post === posts[at])).toEqual([true, false, true])
    expect(changeVote(posts, 'elsewhere', true, 1)).toBe(posts)
  })
})

it('counts a reaction to a photo with that photo only, and remembers its kind', () => {
  const posts = mapBackendPosts([serverPost()])
  const liked = changePhotoReaction(posts, 'p-rain', 2, true, 'WOW')
  expect(liked[0]?.likeCount).toBe(posts[0]?.likeCount)
  expect(liked[0]?.media).toMatchObject([
    { is_liked: false, _count: { likes: 0 } },
    { is_liked: true, _count: { likes: 1 }, reaction_type: 'WOW' },
  ])
  const back = changePhotoReaction(liked, 'p-rain', 2, false, null)
  expect(back[0]?.media?.[1]).toMatchObject({ is_liked: false, _count: { likes: 0 } })
})

it('follows a page, not the person with its number', () => {
  const posts = mapBackendPosts([serverPost(), serverPost(pageAuthor)])
  const page = posts[1]?.userDetails ?? { name: '' }
  const unfollowed = changeAuthor(posts, authorKey(page), { is_following: false })
  expect(unfollowed.map(({ is_following }) => is_following)).toEqual([true, false])
})

describe('a post that could not be deleted', () => {
  it.each([
    ['abc', 'b', 'ac', 'abc'],
    ['abc', 'a', 'bc', 'abc'],
    ['abc', 'c', 'abdef', 'abcdef'],
    ['abc', 'a', 'zc', 'zac'],
    ['abc', 'b', 'xyz', 'bxyz'],
    ['abc', 'b', 'xbc', 'xbc'],
  ])('of %s, %s goes back into %s as %s', (before, key, now, after) => {
    const back = putBack(postsOf(...now), postsOf(...before), isPost(key))
    expect(keysOf(back)).toBe(after)
  })

  it('goes back with all others of a person who could not be blocked', () => {
    const mine = { user: { user_id: 'u-me' } }
    const before = mapBackendPosts(
      [{ post_id: 'a' }, { post_id: 'b', ...mine }, { post_id: 'c' }, { post_id: 'd' }].map(
        serverPost,
      ),
    )
    const rest = without(before, isBy('person:u-sara'))
    expect(keysOf(rest)).toBe('b')
    expect(keysOf(putBack(rest, before, isBy('person:u-sara')))).toBe('abcd')
  })
})
