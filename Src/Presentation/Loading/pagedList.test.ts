import { createPagedList, type RowSource } from './pagedList'

const page = { rows: ['a', 'b'], received: 2 }
const source = (given: Partial<RowSource<string>> = {}): RowSource<string> => ({
  keyOf: String,
  load: async () => page,
  fewest: 1,
  ...given,
})

it('asks once for a list whose screen was drawn several times before it showed', async () => {
  const load = jest.fn(async () => page)
  createPagedList<string>().begin(source({ load }))
  const list = createPagedList<string>()
  list.begin(source({ load, stored: () => ['old'] }))
  expect(list.read()).toMatchObject({ phase: 'loading', rows: ['old'] })
  expect(load).not.toHaveBeenCalled()
  list.open('letters', source({ load }))
  await null
  await null
  expect(load).toHaveBeenCalledTimes(1)
  expect(list.read()).toMatchObject({ phase: 'ready', rows: ['a', 'b'], offset: 2 })
})

it('begins with a page that is there, draws it once, and goes on after it', async () => {
  const load = jest.fn(({ offset }) => (offset ? { rows: ['c'] } : page))
  const list = createPagedList<string>()
  const told = jest.fn()
  list.begin(source({ load, ready: () => page }))
  list.subscribe(told)
  list.open('letters', source({ load, ready: () => page }))
  expect(list.read()).toMatchObject({ phase: 'ready', rows: ['a', 'b'] })
  expect(told).not.toHaveBeenCalled()
  list.more()
  expect(list.read()).toMatchObject({ rows: ['a', 'b', 'c'] })
})

it('asks again at its end only when it has rows', async () => {
  const load = jest.fn<Promise<typeof page>, []>().mockRejectedValue(new Error('no network'))
  jest.spyOn(console, 'warn').mockImplementation()
  const list = createPagedList<string>()
  list.open('letters', source({ load }))
  await list.retry()
  load.mockClear()
  list.more()
  expect(load).not.toHaveBeenCalled()
  load.mockResolvedValueOnce(page)
  await list.retry()
  list.more()
  await null
  await null
  expect(list.read()).toMatchObject({ phase: 'moreFailed', rows: ['a', 'b'] })
  load.mockClear()
  list.more()
  expect(load).toHaveBeenCalledTimes(1)
})

it('looks once more for news that came while it was loading', async () => {
  const answers = [page, { rows: ['new', 'a', 'b'], received: 3 }]
  const load = jest.fn(async () => answers.shift() ?? page)
  const list = createPagedList<string>()
  list.open('letters', source({ load }))
  await list.hearNews()
  await new Promise((resolve) => setTimeout(resolve))
  expect(load).toHaveBeenCalledTimes(2)
  expect(list.read()).toMatchObject({ phase: 'ready', rows: ['new', 'a', 'b'] })
})
