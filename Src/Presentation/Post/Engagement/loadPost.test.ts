import { FetchClient, RequestError } from '@/Core/Network'
import { changeReaction, hasPostKey } from '@/Services/Posts/lists/listChanges'
import {
  changePostsEverywhere,
  openPostList,
  removeFromLists,
} from '@/Services/Posts/lists/postLists'
import { addRecentPost } from '@/Services/Posts/lists/recentPosts'
import { mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import { serverPost } from '@/Services/Posts/reading/testing/serverPosts'
import { readSavedPosts, toggleSavedPost } from '@/Services/SavedPosts/savedPosts'
import { loadPost } from './loadPost'

const get = jest.spyOn(FetchClient, 'get')
const responseWith = (fields: Record<string, unknown>) => ({
  success: true,
  responseObject: serverPost(fields),
})

/** Opens a feed with the post. `load` loads the post as its details screen does. */
function openFeed(fields: Record<string, unknown> = {}) {
  let feed = mapBackendPosts([serverPost({ post_id: 'other' }), serverPost(fields)])
  closeFeed = openPostList({ change: (change) => (feed = change(feed)), beforeRemoval: new Map() })
  const load = () => loadPost('p-rain', feed[1])
  return { load, inFeed: () => feed.find(({ post_id }) => post_id === 'p-rain') }
}
let closeFeed = () => {}
afterEach(() => closeFeed())

it('brings the newest state of the post to the feed, where it stays a promoted one', async () => {
  get.mockResolvedValueOnce(responseWith({ content: 'The rain is over', likes_count: 9 }))
  const { load, inFeed } = openFeed({ isSponsored: true, sponsoredMeta: { ctaKey: 'FOLLOW' } })
  const promoted = {
    postDetails: 'The rain is over',
    isSponsored: true,
    sponsoredMeta: { ctaKey: 'FOLLOW' },
  }
  expect(await load()).toMatchObject(promoted)
  expect(inFeed()).toMatchObject(promoted)
})

it('keeps what the person did while an older answer was on its way', async () => {
  let respond = (_: unknown) => {}
  get.mockReturnValueOnce(new Promise((resolve) => (respond = resolve as typeof respond)))
  const { load, inFeed } = openFeed({ is_liked: false, reaction_type: null })
  const result = load()
  const wow = { is_liked: true, likeCount: '6', reaction_type: 'WOW' }
  changePostsEverywhere((posts) => changeReaction(posts, 'p-rain', wow))
  respond(responseWith({ is_liked: false, reaction_type: null }))
  expect(await result).toMatchObject(wow)
  expect(inFeed()).toMatchObject(wow)
})

it('keeps a post that was just published where the server does not know of it yet', async () => {
  const { load, inFeed } = openFeed()
  const published = inFeed()
  if (published) await addRecentPost(published)
  get.mockRejectedValue(new RequestError('No', 404))
  expect(await load()).toMatchObject({ post_id: 'p-rain' })
  expect(inFeed()).toBeDefined()
  // A 404 can mean that a new post is not available yet, but not after the person has deleted it.
  removeFromLists('p-rain', hasPostKey('p-rain'))
  expect(await load()).toBeNull()
})

it('takes a post that is gone out of the feed and the saved posts, and no other', async () => {
  const { load, inFeed } = openFeed()
  for (const post of mapBackendPosts([serverPost({ post_id: 'other' }), serverPost()])) {
    await toggleSavedPost(post)
  }
  const savedKeys = async () => (await readSavedPosts()).map(({ key }) => key)
  get.mockRejectedValueOnce(new RequestError('No', 503))
  await expect(load()).rejects.toThrow('No')
  expect(inFeed()).toBeDefined()
  expect(await savedKeys()).toEqual(['p-rain', 'other'])
  get.mockRejectedValueOnce(new RequestError('No', 410))
  expect(await load()).toBeNull()
  expect(inFeed()).toBeUndefined()
  expect(await savedKeys()).toEqual(['other'])
})
