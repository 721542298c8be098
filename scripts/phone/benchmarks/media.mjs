import { member } from '../people.mjs'

const FEED_LIST = 'feed-list'
const ROW_HEIGHT = 500
const VIDEO_LIST = 'dodar-pages'
const VIDEO_HEIGHT = 760

const createPost = (i, media) => ({
  id: `po-${i}`,
  content: `Post ${i}`,
  user: { id: 'u-rafi', name: 'Rafi Ahmed' },
  media: [{ id: i, width: 720, height: 1280, ...media }],
})
const createPhoto = (i) => ({
  media_type: 'PHOTO',
  media_url: `https://media.tarnivel.test/${i}.jpg`,
})
const createVideo = (i) => ({
  media_type: 'VIDEO',
  media_url: `https://media.tarnivel.test/${i}.mp4`,
  thumbnail_url: `https://media.tarnivel.test/${i}.jpg`,
})

/** Measures scrolling by one post. `createMedia` returns the photo or video of each post. */
async function measurePostScroll(createPhone, createMedia) {
  const posts = Array.from({ length: 40 }, (_, i) => createPost(i, createMedia(i)))
  const phone = createPhone({ ...member, words: 'Post 0', answers: { '/feed?limit=15': posts } })
  await phone.open()
  await phone.wait(10_000)
  // Scrolls past the rows at the top that are not posts.
  await phone.scroll(FEED_LIST, { to: 10 * ROW_HEIGHT })
  return phone.count(() => phone.scroll(FEED_LIST, { from: 10 * ROW_HEIGHT, to: 11 * ROW_HEIGHT }))
}

/** Measures scrolling to the next Dodar. */
async function measureNextDodar(createPhone) {
  const posts = Array.from({ length: 15 }, (_, i) => createPost(i, createVideo(i)))
  const phone = createPhone({ ...member, answers: { ...member.answers, '/posts/feels': posts } })
  await phone.open()
  await phone.wait(10_000)
  await phone.press('Dodar')
  await phone.see('dodar-po-0')
  await phone.wait(10_000)
  await phone.scroll(VIDEO_LIST, { to: VIDEO_HEIGHT })
  await phone.wait(10_000)
  return phone.count(async () => {
    await phone.scroll(VIDEO_LIST, { from: VIDEO_HEIGHT, to: 2 * VIDEO_HEIGHT })
    await phone.wait(3000)
  })
}

/** Measures scrolling past photos and videos in the feed, and through Dodar. */
export default async function media(createPhone) {
  return {
    'a photo that scrolls by': await measurePostScroll(createPhone, createPhoto),
    'a video that scrolls by': await measurePostScroll(createPhone, createVideo),
    'the next Dodar': await measureNextDodar(createPhone),
  }
}
