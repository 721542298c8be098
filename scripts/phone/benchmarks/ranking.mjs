import { member } from '../people.mjs'

const ENTRY_COUNT = 100
const LIST = 'contest-ranking'
/** A scroll position beyond the last row. */
const LIST_END = 24_000

const contest = {
  id: 'co-1',
  title: 'Rain in Dhaka',
  status: 'APPROVED',
  allowedTypes: 'PHOTO',
  endDate: '2100-01-01T00:00:00.000Z',
  creator: { id: 2, name: 'Tanvir Hossain' },
}
const items = Array.from({ length: ENTRY_COUNT }, (_, i) => ({
  id: `po-${i}`,
  content: `Entry ${i}`,
  user: { id: `u-${i}`, name: `Person ${i}` },
  media: [{ media_type: 'PHOTO', media_url: `https://media.tarnivel.test/${i}.jpg` }],
  contestRank: i + 1,
  contestScore: 1000 - i,
}))

/** Measures scrolling through the ranking of a contest with 100 entries. */
export default async function ranking(createPhone) {
  const phone = createPhone({
    ...member,
    answers: {
      ...member.answers,
      '/contests/co-1/leaderboard': { items },
      '/contests/co-1': contest,
    },
  })
  await phone.open()
  await phone.wait(10_000)
  phone.link('https://tarnivel.test/contest/co-1')
  await phone.see('#1 Position, Person 0, 1000 pts')
  await phone.wait(3000)
  const cost = await phone.count(async () => {
    await phone.scroll(LIST, { to: LIST_END })
    await phone.see(
      `#${ENTRY_COUNT} Position, Person ${ENTRY_COUNT - 1}, ${1001 - ENTRY_COUNT} pts`,
    )
  })
  return { '100 entries of a ranking': cost }
}
