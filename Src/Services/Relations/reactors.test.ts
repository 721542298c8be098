import { FetchClient } from '@/Core/Network'
import { fetchPostLikes } from './reactors'

it('never takes a page that reacted for the person with the same number', async () => {
  jest.spyOn(FetchClient, 'get').mockResolvedValue({
    success: true,
    responseObject: [
      { id: 1, type: 'LOVE', user: { id: 103, name: 'Diary' }, page: { id: 103, page_id: 'pg-a' } },
      { id: 2, type: 'LOVE', userId: 'u-farzana', user: { id: 103, name: 'Farzana' } },
    ],
  })
  const reactors = await fetchPostLikes('po-tea', undefined)
  expect(reactors.map(({ userId, pageId }) => [userId, pageId])).toEqual([
    [undefined, '103'],
    ['u-farzana', undefined],
  ])
})
