import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { createSharedCache } from './sharedCache'

type Resolve = (sent: string[]) => void

let requests: { resolve: Resolve; reject(error: Error): void }[]
const createCache = () =>
  createSharedCache<string[]>(
    () =>
      new Promise((resolve, reject) => {
        requests.push({ resolve, reject })
      }),
    [],
  )
let cache: ReturnType<typeof createCache>
const addEntry = (entry: string) => cache.update('a', (list) => [...list, entry])
const respond = async (index: number, ...rows: string[]) => {
  requests[index]?.resolve(rows)
  await Promise.resolve()
  await Promise.resolve()
}

beforeEach(() => {
  jest.useFakeTimers()
  requests = []
  cache = createCache()
})
afterEach(() => jest.useRealTimers())

test('simultaneous reads share one request, and its result is cached for 30 seconds, even if empty', async () => {
  const loads = [cache.load('a'), cache.load('a')]
  await respond(0)
  expect(await Promise.all(loads)).toEqual([[], []])
  jest.advanceTimersByTime(29_000)
  await cache.load('a')
  expect(requests).toHaveLength(1)
  jest.advanceTimersByTime(2000)
  void cache.load('a')
  void cache.load('b')
  expect(requests).toHaveLength(3)
})

test('a local change is reapplied to the results of reads that started before it, not of later ones', async () => {
  addEntry('early')
  expect(cache.get('a')).toEqual(['early'])
  expect(cache.isLoaded('a')).toBe(false)
  void cache.load('a')
  addEntry('late')
  await respond(0, 'early')
  expect(cache.get('a')).toEqual(['early', 'late'])
  void cache.load('a', { anew: true })
  await respond(1, 'early')
  expect(cache.get('a')).toEqual(['early'])
})

test('the result of an older read is ignored, and a failed read keeps the value', async () => {
  void cache.load('a')
  void cache.load('a', { anew: true })
  await respond(1, 'new')
  await respond(0, 'old')
  expect(cache.get('a')).toEqual(['new'])
  const failed = cache.load('a', { anew: true })
  requests[2]?.reject(new Error('offline'))
  await expect(failed).rejects.toThrow('offline')
  expect(cache.get('a')).toEqual(['new'])
})

test('invalidating reloads only values with subscribers, and signing out clears all', async () => {
  cache.subscribe('a', () => {})
  void cache.load('a')
  void cache.load('b')
  await respond(0, 'mine')
  cache.invalidate()
  expect(requests).toHaveLength(3)
  // This read was already in flight when the values were invalidated.
  await respond(1, 'mine')
  void cache.load('b')
  expect(requests).toHaveLength(4)
  await runSignOutTasks('clear', { token: null, user: null })
  expect([cache.get('a'), cache.get('b')]).toEqual([[], []])
})
