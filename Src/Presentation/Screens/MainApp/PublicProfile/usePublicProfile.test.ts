import { act, renderHook } from '@testing-library/react'
import { FetchClient } from '@/Core/Network'
import { changeRelation } from '@/Services/Relations/changeRelation'
import { usePublicProfile } from './usePublicProfile'

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useFocusEffect: () => {},
}))

it.each([
  ['opens once the server has seen the follow', 2, false, 3],
  ['stays closed, and stops refetching, if the server never confirms the follow', 99, true, 4],
])('a private profile %s', async (_, staleLoads, isHidden, expectedLoads) => {
  jest.useFakeTimers()
  const userId = `u-${staleLoads}`
  let isFollowed = false
  let loads = 0
  jest.spyOn(FetchClient, 'post').mockImplementation(async () => {
    isFollowed = true
    return { success: true }
  })
  jest.spyOn(FetchClient, 'get').mockImplementation(async (path) => {
    if (!path.endsWith(userId)) return { responseObject: [] } as never
    if (isFollowed) loads += 1
    const person = { user_id: userId, name: 'Sara', is_private: true }
    return { responseObject: { ...person, is_following: loads > staleLoads } } as never
  })
  const { result, unmount } = renderHook(() => usePublicProfile({ userId }, 'all'))
  await act(async () => jest.advanceTimersByTime(0))
  expect(result.current.isHidden).toBe(true)
  await act(() => changeRelation({ userId }, 'follow', result.current.relation))
  for (let second = 0; second < 20; second++) await act(async () => jest.advanceTimersByTime(1000))
  expect(result.current.isHidden).toBe(isHidden)
  expect(loads).toBe(expectedLoads)
  unmount()
})
