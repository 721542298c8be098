import { NavigationContainer } from '@react-navigation/native'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { Provider } from 'react-redux'
import { ActorProvider } from '@/Core/ActiveProfile/ActiveProfile'
import type { ActiveProfileSelection } from '@/Core/ActiveProfile/selection'
import { BASE_URL, FetchClient, RequestError } from '@/Core/Network'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { usePostCallbacks } from '@/Presentation/Post/Engagement/usePostCallbacks'
import { getFeedItemStableKey, mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import { pageAuthor, serverPost } from '@/Services/Posts/reading/testing/serverPosts'
import { SinglePost } from './SinglePost'

// The tests' browser environment cannot play sounds.
jest.mock('@/Platform/players/sound', () => ({ loadSound: () => ({ play() {}, stop() {} }) }))

const post = jest.spyOn(FetchClient, 'post')

function List({ posts: serverPosts }: { posts: object[] }) {
  const [posts, setPosts] = useState(() => mapBackendPosts(serverPosts))
  const callbacks = usePostCallbacks(setPosts)
  return posts.map((item) => (
    <SinglePost key={getFeedItemStableKey(item)} post={item} callbacks={callbacks} />
  ))
}

const show = (...posts: object[]) =>
  render(
    <Provider store={Store}>
      <NavigationContainer>
        <List posts={posts} />
      </NavigationContainer>
    </Provider>,
  )

const press = async (name: string | RegExp) => {
  await act(async () => fireEvent.click(screen.getByRole('button', { name })))
}
const shows = (text: string | RegExp) => screen.queryByText(text) !== null

beforeEach(() => {
  post.mockReset().mockResolvedValue({ success: true })
  Store.dispatch(updateUser({ token: 't', user: { user_id: 'u-nabila' } }))
})

test('a reaction counts at once and goes back when the server refuses it', async () => {
  let reject = () => {}
  post.mockReturnValue(
    new Promise((_, rejectPost) => (reject = () => rejectPost(new RequestError('No', 500)))),
  )
  show(serverPost({ is_liked: false, reaction_type: null }))
  await press('Love')
  expect(shows('6 reactions')).toBe(true)
  await act(async () => reject())
  expect(shows('5 reactions')).toBe(true)
})

test('the total of reactions changes by one, even if it is higher than the sum of its kinds', async () => {
  const counts = { likes_count: 10, reaction_counts: [{ type: 'LOVE', count: 8 }] }
  show(serverPost({ ...counts, is_liked: false, reaction_type: null }))
  await press('Love')
  expect(shows('11 reactions')).toBe(true)
  post.mockRejectedValueOnce(new RequestError('No', 500))
  await press('Love')
  expect(shows('11 reactions')).toBe(true)
})

test('reacting as a page does not change the reaction of the person themselves', async () => {
  const page = { id: 7, page_id: 'pg-7', name: 'Diary', username: 'd', category: '', image: null }
  const renderAs = (actor: ActiveProfileSelection) => (
    <Provider store={Store}>
      <NavigationContainer>
        <ActorProvider selection={actor}>
          <List posts={[serverPost({ is_liked: true, reaction_type: 'LOVE' })]} />
        </ActorProvider>
      </NavigationContainer>
    </Provider>
  )
  const isLoved = () =>
    screen.getByRole('button', { name: 'Love' }).getAttribute('aria-pressed') === 'true'
  const { rerender } = render(renderAs({ type: 'page', page }))
  expect(isLoved()).toBe(false)
  await press('Love')
  expect(post.mock.calls[0]?.[1]).toEqual({ type: 'LOVE', pageId: '7' })
  expect([isLoved(), shows('6 reactions')]).toEqual([true, true])
  await press('Love')
  expect([isLoved(), shows('5 reactions')]).toEqual([false, true])
  // The page has already reacted on another phone, so the server's count stays the same.
  post.mockResolvedValueOnce({ success: true, responseObject: { liked: true, likeCount: 5 } })
  await press('Love')
  expect([isLoved(), shows('5 reactions')]).toEqual([true, true])
  rerender(renderAs({ type: 'personal' }))
  expect(isLoved()).toBe(true)
})

test('a vote stays when the viewer also reacts, and the next press takes it back', async () => {
  show(serverPost({ contestId: 'c-rain', vote_count: 3, is_liked: false, reaction_type: null }))
  post.mockResolvedValueOnce({ success: true, responseObject: { voted: true, voteCount: 9 } })
  await press('Vote')
  await press('Love')
  expect(shows('9 votes')).toBe(true)
  await press('Voted')
  expect(shows('8 votes')).toBe(true)
})

test("following from a page's post follows the page, on all of its posts", async () => {
  const pagePost = { ...pageAuthor, is_following: false }
  show(serverPost({ ...pagePost, post_id: 'a' }), serverPost({ ...pagePost, post_id: 'b' }))
  await act(async () =>
    fireEvent.click(screen.getAllByRole('button', { name: 'Follow' })[0] as HTMLElement),
  )
  expect(post.mock.calls[0]?.[0]).toBe(`${BASE_URL}/api/v1/pages/7/follow`)
  expect(screen.getAllByText('Following')).toHaveLength(2)
})

test('the content of an adult post is not rendered until the viewer reveals it', async () => {
  show(serverPost({ is_18_plus: true }))
  expect(shows('Rain over the river')).toBe(false)
  await press(/Tap to reveal/)
  expect(shows('Rain over the river')).toBe(true)
})

test('a shared adult post stays hidden in its box, and an adult post hides what it shares', async () => {
  const original = { ...serverPost({ post_id: 'old', content: 'A dark tale' }), is_18_plus: true }
  show(serverPost({ original_post: original }))
  expect(shows('A dark tale')).toBe(false)
  await press(/Tap to reveal/)
  expect(shows('A dark tale')).toBe(true)

  cleanup()
  show(serverPost({ is_18_plus: true, original_post: { ...original, is_18_plus: false } }))
  expect(shows('A dark tale')).toBe(false)
})

test('a removed post shows the reason and has no buttons', () => {
  show(
    serverPost({ moderation_status: 'HIDDEN', content_removal_reason: 'Spam', is_18_plus: true }),
  )
  expect(shows('Spam')).toBe(true)
  expect(screen.queryAllByRole('button')).toEqual([])
})
