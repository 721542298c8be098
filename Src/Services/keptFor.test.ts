import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { keptFor } from './keptFor'

it('caches results for a while, but no failures, and nothing after a sign-out', async () => {
  jest.useFakeTimers()
  let calls = 0
  const load = jest.fn(async (name: string) => {
    calls += 1
    return `${name} ${calls}`
  })
  const ask = keptFor(1000, load)
  expect(await Promise.all([ask('a'), ask('a'), ask('b')])).toEqual(['a 1', 'a 1', 'b 2'])
  jest.advanceTimersByTime(999)
  expect(await ask('a')).toBe('a 1')
  jest.advanceTimersByTime(1)
  load.mockRejectedValueOnce(new Error('offline'))
  await expect(ask('a')).rejects.toThrow('offline')
  expect(await ask('a')).toBe('a 3')

  // A request still in flight at sign-out must not answer the next person.
  const late = ask('c')
  await runSignOutTasks('clear', { token: 'old', user: null })
  expect(await late).toBe('c 4')
  expect(await ask('c')).toBe('c 5')
  expect(await ask('a')).toBe('a 6')
})
