import { member } from '../people.mjs'

const LIST = 'feed-list'
const ROW_HEIGHT = 500

/**
 * Measures what people do most in the feed: reacting to a post, scrolling down and back up. Also
 * counts the components around a post.
 */
export default async function feed(createPhone) {
  const phone = createPhone(member)
  await phone.open()
  await phone.wait(10_000)

  const componentCount = phone.layersAround('post-po-0')
  const loveCost = await phone.count(async () => {
    await phone.press('post-po-0', 'Love')
    await phone.wait(3000)
  })

  // Not counted: the first rows are rendered before anybody scrolls.
  await phone.scroll(LIST, { to: 4 * ROW_HEIGHT })
  const nextPostCost = await phone.count(() =>
    phone.scroll(LIST, { from: 4 * ROW_HEIGHT, to: 5 * ROW_HEIGHT }),
  )
  await phone.scroll(LIST, { from: 5 * ROW_HEIGHT, to: 8 * ROW_HEIGHT })
  await phone.scroll(LIST, { from: 8 * ROW_HEIGHT, to: 6 * ROW_HEIGHT })
  const previousPostCost = await phone.count(() =>
    phone.scroll(LIST, { from: 6 * ROW_HEIGHT, to: 5 * ROW_HEIGHT }),
  )
  return {
    'around a post': componentCount,
    'a press on "Love"': loveCost,
    'the next post': nextPostCost,
    'a former post': previousPostCost,
  }
}
