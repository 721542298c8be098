import { act, renderHook } from '@testing-library/react'
import { FetchClient } from '@/Core/Network'
import { addRecentPost } from '@/Services/Posts/lists/recentPosts'
import { mapBackendPosts } from '@/Services/Posts/reading/mapPost'
import { useProfilePosts } from './useProfilePosts'

const serverPost = (id: number) => ({
  id,
  post_id: `po-${id}`,
  content: `Letter ${id}`,
  user: { id: 7, name: 'Nabila' },
})

test('a new post stays on one’s own profile while the server’s list still lacks it', async () => {
  let respond = (_: object) => {}
  const response = new Promise<object>((resolve) => {
    respond = resolve
  })
  jest.spyOn(FetchClient, 'get').mockReturnValueOnce(response as never)
  const options = {
    listName: 'me',
    author: { isPage: false, key: '7' },
    tab: 'all',
    cacheKey: 'me',
    perPage: 50,
  } as const
  const { result } = renderHook(() => useProfilePosts({ ...options, ownPostFilter: () => true }))
  const [post] = mapBackendPosts([serverPost(3)])
  if (post) await addRecentPost(post)
  await act(async () => respond({ success: true, responseObject: [serverPost(2), serverPost(1)] }))
  expect(result.current.rows.map(({ postDetails }) => postDetails)).toEqual([
    'Letter 3',
    'Letter 2',
    'Letter 1',
  ])
  jest.spyOn(FetchClient, 'get').mockResolvedValueOnce({
    success: true,
    responseObject: [serverPost(2), serverPost(1)],
  } as never)
  await act(() => result.current.refresh())
  expect(result.current.rows).toMatchObject([{ id: 3 }, { id: 2 }, { id: 1 }])
})
