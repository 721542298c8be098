import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { cacheFor } from './cacheFor'

it('caches results for a while, but no failures, and nothing after a sign-out', async () => {
  jest.useFakeTimers()
  let calls = 0
  const load = jest.fn(async (name: string) => {
    calls += 1
    return `${name} ${calls}`
  })
  const cachedLoad = cacheFor(1000, load)
  expect(await Promise.all([cachedLoad('a'), cachedLoad('a'), cachedLoad('b')])).toEqual([
    'a 1',
    'a 1',
    'b 2',
  ])
  jest.advanceTimersByTime(999)
  expect(await cachedLoad('a')).toBe('a 1')
  jest.advanceTimersByTime(1)
  load.mockRejectedValueOnce(new Error('offline'))
  await expect(cachedLoad('a')).rejects.toThrow('offline')
  expect(await cachedLoad('a')).toBe('a 3')

  // A request still in flight at sign-out must not answer the next person.
  const lateResult = cachedLoad('c')
  await runSignOutTasks('clear', { token: 'old', user: null })
  expect(await lateResult).toBe('c 4')
  expect(await cachedLoad('c')).toBe('c 5')
  expect(await cachedLoad('a')).toBe('a 6')
})
