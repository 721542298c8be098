import { clearSessionCaches } from '@/Core/Storage/caches/cacheStorage'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import { serverPost } from '@/Services/Posts/reading/testing/serverPosts'
import { fetchFeedPage, prefetchFirstPage } from './feedPages'
import { fetchFeed } from './fetchPosts'
import { hidePost } from './hiddenPosts'
import { changeReaction } from './listChanges'
import { changePostsEverywhere } from './postLists'

jest.mock('./fetchPosts')
const fetchMock = jest.mocked(fetchFeed)

beforeEach(() => {
  fetchMock.mockReset()
  fetchMock.mockResolvedValue([serverPost()])
  clearSessionCaches()
  Store.dispatch(updateUser({ token: 't', isLogin: true, isProfileComplete: true }))
})

it('leaves out what the person did not want to see, also after a refresh', async () => {
  const posts = ['a', 'b', 'c'].map((post_id) => serverPost({ post_id }))
  fetchMock.mockResolvedValue(posts)
  hidePost('b')
  const page = await fetchFeedPage({})
  expect([page.rows.map(getFeedItemStableKey), page.receivedCount]).toEqual([['a', 'c'], 3])
})

it.each([
  ['the first general page', {}, 't', 1],
  ['another feed', { type: 'BLOOD_REQUEST' }, 't', 2],
  ['another person', {}, 'other', 2],
])(
  'uses the prefetched page only for the same query and person: %s',
  async (_, query, token, calls) => {
    prefetchFirstPage()
    Store.dispatch(updateUser({ token }))
    await fetchFeedPage(query)
    expect(fetchMock).toHaveBeenCalledTimes(calls)
    await fetchFeedPage({})
    expect(fetchMock).toHaveBeenCalledTimes(calls + 1)
  },
)

it('does not use a prefetched page that is older than a minute', async () => {
  prefetchFirstPage()
  const later = Date.now() + 120_000
  jest.spyOn(Date, 'now').mockReturnValue(later)
  await fetchFeedPage({})
  jest.mocked(Date.now).mockRestore()
  expect(fetchMock).toHaveBeenCalledTimes(2)
})

it('keeps a reaction that was sent while the page was loading', async () => {
  const wow = { is_liked: true, likeCount: '6', reaction_type: 'WOW' }
  const page = fetchFeedPage({})
  changePostsEverywhere((posts) => changeReaction(posts, 'p-rain', wow))
  expect((await page).rows[0]).toMatchObject(wow)
})
