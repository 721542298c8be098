import { cacheStories, getCachedStories } from '@/Core/Storage/caches/stories'
import { blockUser } from '@/Services/Relations/connections'
import { server } from '@/Services/server'
import './storyRows'

test('a person who was blocked is removed from the cached stories', async () => {
  jest.spyOn(server, 'post').mockResolvedValue({})
  const stories = [{ id: 1, type: 'TEXT', content: 'x' }]
  const groupOf = (user: object) => ({ user, stories })
  const [blocked, page, friend] = [
    groupOf({ id: 7, user_id: 'u-seven', name: 'Seven' }),
    groupOf({ id: 7, name: 'Seven Seas', isPage: true }),
    groupOf({ id: 8, name: 'Eight' }),
  ]
  cacheStories([blocked, page, friend])
  await blockUser('u-seven')
  expect(getCachedStories()).toEqual([page, friend])
})
