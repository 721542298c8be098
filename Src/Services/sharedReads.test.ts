import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { sharedReads } from './sharedReads'

type Answer = (sent: string[]) => void

let answers: { resolve: Answer; reject(error: Error): void }[]
const make = () =>
  sharedReads<string[]>(
    () =>
      new Promise((resolve, reject) => {
        answers.push({ resolve, reject })
      }),
    [],
  )
let reads: ReturnType<typeof make>
const add = (entry: string) => reads.change('a', (list) => [...list, entry])
const answer = async (index: number, ...rows: string[]) => {
  answers[index]?.resolve(rows)
  await Promise.resolve()
  await Promise.resolve()
}

beforeEach(() => {
  jest.useFakeTimers()
  answers = []
  reads = make()
})
afterEach(() => jest.useRealTimers())

test('simultaneous reads share one request, and its result is cached for 30 seconds, even if empty', async () => {
  const asked = [reads.load('a'), reads.load('a')]
  await answer(0)
  expect(await Promise.all(asked)).toEqual([[], []])
  jest.advanceTimersByTime(29_000)
  await reads.load('a')
  expect(answers).toHaveLength(1)
  jest.advanceTimersByTime(2000)
  void reads.load('a')
  void reads.load('b')
  expect(answers).toHaveLength(3)
})

test('a local change is reapplied to the results of reads that started before it, not of later ones', async () => {
  add('early')
  expect(reads.now('a')).toEqual(['early'])
  expect(reads.wasRead('a')).toBe(false)
  void reads.load('a')
  add('late')
  await answer(0, 'early')
  expect(reads.now('a')).toEqual(['early', 'late'])
  void reads.load('a', { anew: true })
  await answer(1, 'early')
  expect(reads.now('a')).toEqual(['early'])
})

test('the result of an older read is ignored, and a failed read keeps the value', async () => {
  void reads.load('a')
  void reads.load('a', { anew: true })
  await answer(1, 'new')
  await answer(0, 'old')
  expect(reads.now('a')).toEqual(['new'])
  const failed = reads.load('a', { anew: true })
  answers[2]?.reject(new Error('offline'))
  await expect(failed).rejects.toThrow('offline')
  expect(reads.now('a')).toEqual(['new'])
})

test('invalidating reloads only values with subscribers, and signing out clears all', async () => {
  reads.subscribe('a', () => {})
  void reads.load('a')
  void reads.load('b')
  await answer(0, 'mine')
  reads.invalidate()
  expect(answers).toHaveLength(3)
  // This read was already in flight when the values were invalidated.
  await answer(1, 'mine')
  void reads.load('b')
  expect(answers).toHaveLength(4)
  await runSignOutTasks('clear', { token: null, user: null })
  expect([reads.now('a'), reads.now('b')]).toEqual([[], []])
})
