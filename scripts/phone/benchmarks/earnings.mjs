import { member } from '../people.mjs'

const LIST = 'post-earnings'
const ROW_COUNT = 100
const ROW_HEIGHT = 500

const items = Array.from({ length: ROW_COUNT }, (_, i) => ({
  postId: `po-${i}`,
  caption: `Earning ${i}`,
  mediaType: 'PHOTO',
  views: 1200,
  likes: 40,
  comments: 3,
  watchMultiplier: 1,
  totalEarning: 2.5,
}))

/** Measures scrolling through the earnings of 100 posts, and opening the last one. */
export default async function earnings(createPhone) {
  const phone = createPhone({
    ...member,
    answers: {
      ...member.answers,
      '/wallet/earnings/posts': { items, total: ROW_COUNT },
      '/wallet/earnings': { enabled: true, totalEarning: 250 },
      '/wallet/overview': { balance: { available: 10 }, methods: [] },
      '/posts/user/': [],
      '/u-nabila': member.user,
      '/auth/me': { user: member.user },
    },
  })
  await phone.open()
  await phone.wait(10_000)
  await phone.press('Profile')
  await phone.press('Settings')
  await phone.press('Professional Dashboard')
  await phone.press('Content')
  await phone.press('View Earnings Details')
  await phone.see('Earning 0')
  await phone.wait(3000)
  const scrollCost = await phone.count(async () => {
    await phone.scroll(LIST, { to: ROW_COUNT * ROW_HEIGHT })
    await phone.see(`Earning ${ROW_COUNT - 1}`)
  })
  const openCost = await phone.count(async () => {
    await phone.press(`Earning ${ROW_COUNT - 1}`)
    await phone.see('Total')
  })
  return { '100 posts that earn, to the last': scrollCost, 'how one of them was earned': openCost }
}
