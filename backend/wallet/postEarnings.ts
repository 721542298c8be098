/*
 * Works out what posts earn from their views, likes and comments, using fixed rates and a fixed
 * list of posts. Each post's parts are rounded to whole cents, added up and only then turned into
 * dollars for the answer. Views of a post count for more the longer people watch it.
 */
import { type ClipName, clip, type PhotoName, photo } from '../media/catalogue'
import { toDollars } from './ledger'

/** Rates for the earnings of posts. All amounts are in dollars, even if a name says "Bdt". */
export const rates = {
  baseRatePer1kViews: 1.5,
  likeRateBdt: 0.05,
  commentRateBdt: 0.1,
  watchTimeTiers: [
    { maxPercent: 25, multiplier: 0.5 },
    { maxPercent: 50, multiplier: 1 },
    { maxPercent: 75, multiplier: 1.5 },
    { maxPercent: 100, multiplier: 2 },
  ],
}

/**
 * `clip` goes before `photo`: a post with both is served as a video, and one with neither has no
 * media type.
 */
type EarningPost = {
  postId: string
  caption?: string
  photo?: PhotoName
  clip?: ClipName
  isFlick?: boolean
  views: number
  likes: number
  comments: number
  avgWatchPercent?: number
  lastCycleCents?: number
}

const nabila = 101
/** Their earnings must add up to those in Nabila's wallet, which `seedWallets` fills. */
const nabilasPosts: EarningPost[] = [
  {
    postId: 'po-earning-film',
    caption: 'Rickshaw in the rain. ভিজলেই তো মজা!',
    clip: 'rain-rickshaw',
    views: 24_300,
    likes: 610,
    comments: 48,
    avgWatchPercent: 81,
    lastCycleCents: 42,
  },
  {
    postId: 'po-earning-flick',
    caption: 'Me and the lake, one second apart',
    photo: 'night-lake',
    isFlick: true,
    views: 5200,
    likes: 212,
    comments: 19,
  },
  {
    postId: 'po-earning-tea',
    clip: 'tea-time',
    views: 6400,
    likes: 90,
    comments: 12,
    avgWatchPercent: 44,
  },
  {
    postId: 'po-earning-text',
    caption: 'ঢাকার জ্যামে বসে লেখা: patience is a bus that never comes.',
    views: 2420,
    likes: 60,
    comments: 6,
  },
  {
    postId: 'po-seven',
    caption: 'One year, seven places, one pair of sandals.',
    photo: 'sundarbans',
    views: 1700,
    likes: 37,
    comments: 7,
    lastCycleCents: 5,
  },
  {
    postId: 'po-sunset',
    caption: 'Sadarghat to Keraniganj. Ten taka, one sunset.',
    photo: 'river-boats',
    views: 1480,
    likes: 35,
    comments: 3,
  },
]

/** Views are paid per thousand. The total watch time is that of videos of ten seconds. */
function serializeEarning(post: EarningPost) {
  const { postId, caption, views, likes, comments, avgWatchPercent, lastCycleCents = 0 } = post
  // `find` takes the first tier that fits, so the tiers must stay in rising order. The limits are
  // inclusive: 25 percent still gets 0.5, and 81 gets 2. Without a percentage, 50 is assumed,
  // which gives 1.
  const tier = rates.watchTimeTiers.find(({ maxPercent }) => (avgWatchPercent ?? 50) <= maxPercent)
  const multiplier = tier?.multiplier ?? 1
  // Dollars per 1000 views become cents when divided by 10. For 24,300 views at 81 percent: 24,300
  // × 1.5 × 2 / 10 = 7290 cents. With 610 likes (3050) and 48 comments (480), the total is 108.20
  // dollars.
  const viewCents = Math.round((views * rates.baseRatePer1kViews * multiplier) / 10)
  const likeCents = Math.round(likes * rates.likeRateBdt * 100)
  const commentCents = Math.round(comments * rates.commentRateBdt * 100)
  const video = post.clip && clip(post.clip)
  // Ten seconds times a percentage is a tenth of that number in seconds, so 6400 views at 44
  // percent give a `watchTimeTotal` of 28,160. Without a percentage it is 0.
  return {
    postId,
    postType: post.isFlick ? 'FLICK_THE_MOMENT' : 'NORMAL',
    mediaType: video ? 'VIDEO' : post.photo && 'PHOTO',
    caption,
    thumbnailUrl: video?.thumbnailUrl,
    mediaUrl: video?.url ?? (post.photo && photo(post.photo).url),
    views,
    likes,
    comments,
    avgWatchPercent,
    watchMultiplier: multiplier,
    baseRate: rates.baseRatePer1kViews,
    viewEarning: toDollars(viewCents),
    likeEarning: toDollars(likeCents),
    commentEarning: toDollars(commentCents),
    totalEarning: toDollars(viewCents + likeCents + commentCents),
    watchTimeTotal: avgWatchPercent ? Math.round((views * avgWatchPercent) / 10) : 0,
    lastCycleDelta: toDollars(lastCycleCents),
  }
}

/** Earnings by post. Only Nabila has any. Her posts repeat if `minCount` asks for a longer list. */
export function listPostEarnings(person: number, minCount = 0) {
  if (person !== nabila) return []
  const repeated = Array.from(
    { length: Math.max(0, minCount - nabilasPosts.length) },
    (_, index) => ({
      ...(nabilasPosts[index % nabilasPosts.length] as EarningPost),
      postId: `po-earning-${index}`,
    }),
  )
  // The six real entries come first. A `minCount` of 8 adds copies of the first two, with the ids
  // `po-earning-0` and `po-earning-1` to keep them apart; 6 or less adds none.
  return [...nabilasPosts, ...repeated].map(serializeEarning)
}
