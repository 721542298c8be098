import { joinPages } from './joinPages'

const row = (id: string, day?: number, status = 'PENDING') => ({
  id,
  createdAt: day === undefined ? undefined : `2026-12-${day}T08:00:00.000Z`,
  status,
})

it('keeps one row for each request, its newer state, and those without a date at the end', () => {
  const first = [row('d', 24), row('lost'), row('c', 23)]
  const next = [row('c', 23, 'PAID'), row('b', 22), { ...row('odd'), createdAt: 'soon' }]
  const joined = joinPages<ReturnType<typeof row>>(({ id }) => id)(first, next)
  expect(joined.map(({ id, status }) => `${id} ${status}`)).toEqual([
    'd PENDING',
    'c PAID',
    'b PENDING',
    'lost PENDING',
    'odd PENDING',
  ])
})
