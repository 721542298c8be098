/*
 * Turns two short tables into the sample videos and the ads that promote some of them. Ordinary
 * videos come first and sponsored ones after them, in a single numbering that yields the keys
 * "do-1" to "do-40". The position of a row decides its key, age, popularity, contest and sound, so
 * inserting or moving a row changes these for all rows behind it. Add new ordinary videos at the
 * end of `lines`: the ads then move along, as their keys are computed from its length.
 */
import type { Button, PostAd } from '../ads/campaign'
import type { ClipName } from '../media/catalogue'
import { days, hours, type SamplePost } from '../posts/seed/samplePost'

/**
 * A row is kept as a tuple to stay on one line; `by` is the number of a person or a text such as
 * "page:303".
 */
type Line = [by: SamplePost['by'], clip: ClipName | 'hill-clouds', text: string]

/** The first twenty are by people and pages that Nabila follows, the rest by others. */
const lines: Line[] = [
  [102, 'rain-rickshaw', 'বৃষ্টিতে রিকশাওয়ালা মামার গান। ছাতাটা শুধু নামেই ছিল। #rain #dhaka'],
  [109, 'tea-time', 'I sang while the tea boiled. Both came out a little too strong.'],
  [103, 'cat-window', 'জানালার বিড়ালটা আমাদের না, কিন্তু ও তা জানে না।'],
  [
    'page:303',
    'river-evening',
    'Friday ride, kilometre 31. Nobody talks here, everybody just looks.',
  ],
  [107, 'hill-clouds', 'মেঘের উপরে ঘুম ভাঙল। Sajek, 5:40 a.m.'],
  [102, 'cricket-six', 'Last ball, six needed. Watch the uncle on the left.'],
  [109, 'kite-sky', 'সাকরাইনের ঘুড়ি, কেটে গেল তবু সুন্দর'],
  [103, 'tea-time', 'Seven-layer tea, layer by layer. #sreemangal'],
  ['page:303', 'kite-sky', 'Wind test before the race. বাতাস পাশ করেছে, আমরা না।'],
  [107, 'rain-rickshaw', 'Ten years in Riyadh and this sound still finds me.'],
  [102, 'river-evening', 'নৌকা থেকে বাড়ি, বাড়ি থেকে নৌকা'],
  [109, 'cat-window', 'She judges everyone who passes. Ratings in the comments.'],
  [103, 'cricket-six', 'ছোট ভাইয়ের প্রথম ছক্কা, আম্মার প্রথম চিৎকার'],
  ['page:303', 'rain-rickshaw', 'Wet brakes, happy people.'],
  [107, 'tea-time', 'করক চা বনাম মায়ের চা। কোনো প্রতিযোগিতাই না।'],
  [102, 'kite-sky', 'Teaching my niece to fly. She is teaching me to let go.'],
  [109, 'river-evening', 'এই আলোটা ঠিক চার মিনিট থাকে'],
  [103, 'rain-rickshaw', 'Borrowed song, own rain.'],
  ['page:303', 'cricket-six', 'Half-time on the road: bats out!'],
  [107, 'cat-window', 'হোস্টেলের একমাত্র ভাড়াটে যে ভাড়া দেয় না'],
  [203, 'tea-time', 'How to pour without spilling. Attempt 46.'],
  [206, 'rain-rickshaw', 'মিরপুরে নৌকা লাগবে আজ'],
  ['page:302', 'river-evening', 'রক্ত পৌঁছাতে নদী পার হতে হয়। We cross it.'],
  [211, 'kite-sky', 'Forty kites, one string left'],
  [214, 'cat-window', 'বিকেলের রোদে তার একটাই কাজ'],
  [104, 'cricket-six', 'Neighbour’s window survived. Barely.'],
  [217, 'river-evening', 'ঘাটে বসে থাকা আমার প্রিয় খেলা'],
  [220, 'tea-time', 'Office tea, but make it cinema.'],
  [222, 'rain-rickshaw', 'ভাড়া ৪০, অভিজ্ঞতা ৪০০'],
  ['page:302', 'kite-sky', 'One bag, three lives. তিন মিনিটে জানুন।'],
  [225, 'cat-window', 'He waits for the fish seller every day at nine.'],
  [228, 'river-evening', 'পদ্মা, তুমি আজ এত শান্ত কেন?'],
  [231, 'cricket-six', 'Slow motion would have been kinder to the bowler.'],
  [233, 'tea-time', 'লেবু চা, আদা চা, আর একটু গল্প'],
  [236, 'kite-sky', 'Built from yesterday’s newspaper. The news finally flies.'],
]

/** Sponsored videos, each with its button. */
const adLines: [...Line, cta: Button, ctaUrl?: string][] = [
  ['page:302', 'tea-time', 'চা খেতে খেতে জেনে নিন কে রক্ত দিতে পারেন।', 'FOLLOW'],
  [107, 'river-evening', 'Questions about working abroad? Write to me.', 'SEND_MESSAGE'],
  [
    'page:302',
    'kite-sky',
    'Every mug pays for one blood bag.',
    'SHOP_NOW',
    'https://shobujrokto.example/shop',
  ],
  [107, 'cat-window', 'ঘরে বসে আরবি শিখুন, প্রথম ক্লাস ফ্রি।', 'SIGN_UP', 'https://arif.example/course'],
  [
    'page:302',
    'rain-rickshaw',
    'A blood drive at your office, also in the rain.',
    'CONTACT_US',
    'tel:+8801700000302',
  ],
]

/** Indexes of the videos that take part in the contest "One-minute recipes". */
const recipeIndexes = [7, 20, 27, 33]

/**
 * The index counts from zero while the key counts from one, so index 7, the first recipe, is
 * "do-8". Index 0 gets 44 likes, 90 shares and 61,000 views; index 39, the last one, gets 5, 12
 * and 6,400. For the sound, index 17 must be checked before the remainder, because 17 % 6 is 5 and
 * the video would otherwise have none. The remaining videos share sounds 3 to 14: indexes 0 and 12
 * both use sound 3. Index 1 must stay a video by person 109, who owns sound 1, or that sound loses
 * its source post.
 */
const createVideo = ([by, clip, text]: Line, index: number): SamplePost => ({
  key: `do-${index + 1}`,
  by,
  clip,
  text,
  minutesAgo: days(6) + index * hours(9),
  // Dodar shows the most popular videos first, so these numbers keep the videos in this order.
  likes: Math.max(3, 44 - index),
  otherLikes: Math.max(0, 2400 - index * 60),
  shares: Math.max(0, 90 - index * 2),
  views: 61_000 - index * 1400,
  contest: recipeIndexes.includes(index) ? 'co-recipes' : undefined,
  // Sound 1 was recorded with the second video; sound 2 is paused.
  music: index === 1 ? 1 : index === 17 ? 2 : index % 6 === 5 ? undefined : 3 + (index % 12),
})

/**
 * The ads continue the numbering of the 35 ordinary videos: the first ad has index 35 and the key
 * "do-36". `videoAds` computes the same key, so both must use the same offset and the same order
 * of `adLines`, or a button would end up on another video.
 */
export const videos: SamplePost[] = [
  ...lines.map(createVideo),
  ...adLines.map(([by, clip, text], index) => createVideo([by, clip, text], lines.length + index)),
]

/** The buttons of the sponsored videos. */
export const videoAds: PostAd[] = adLines.map(([_by, _clip, _text, cta, ctaUrl], index) => ({
  post: `do-${lines.length + index + 1}`,
  cta,
  ctaUrl,
}))
