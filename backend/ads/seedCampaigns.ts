/*
 * Builds the sample campaigns that a fresh server state begins with. Short descriptions hold the
 * status, the budget and three helper numbers, and `seedCampaigns` turns them into full campaigns
 * with dates, payments and daily deliveries. The dates count back from the start of the server, so
 * the samples do not age. The counts come from a random generator with a fixed seed, which makes
 * them repeatable.
 */
import { videoAds } from '../dodar/seedVideos'
import { postsOf } from '../posts/posts'
import { postAds } from '../posts/seed/sponsored'
import { type ServerState, seededRandom } from '../state/serverState'
import { type Campaign, type Delivery, dhakaDay, type PostAd } from './campaign'

/**
 * The fields of an ad plus status, budget and duration are required, while other campaign fields
 * may be given to replace a default. The three numbers below are used for calculating and don't
 * end up in the campaign.
 */
type SampleCampaign = PostAd &
  Pick<Campaign, 'status' | 'dailyBudget' | 'durationDays'> &
  Partial<Omit<Campaign, 'post'>> & {
    /**
     * May be a fraction, which shifts the start by part of a day.
     */
    daysSinceStart: number
    /**
     * The number of days with deliveries, counted from the first day; 0 for a campaign that never
     * ran.
     */
    daysShown: number
    /**
     * The views per day before they are divided among the placements and varied.
     */
    dailyViews: number
  }

const dhaka = { locationName: 'Dhaka, Bangladesh', radiusKm: 40 }
const rivers = { interests: ['Rivers', 'Photography'], categoryIds: [] }

/** Nabila's campaigns, one in each status, and one of her page. `seedWallets` has her payments. */
const nabilasCampaigns: SampleCampaign[] = [
  {
    post: 'po-day-149',
    status: 'completed',
    daysSinceStart: 50,
    daysShown: 7,
    dailyViews: 2300,
    dailyBudget: 100,
    durationDays: 7,
    cta: 'NONE',
  },
  {
    post: 'po-balcony',
    status: 'completed',
    daysSinceStart: 1,
    daysShown: 1,
    dailyViews: 2300,
    dailyBudget: 100,
    durationDays: 1,
    cta: 'FOLLOW',
    goal: 'followers',
  },
  {
    post: 'po-day-50',
    status: 'stopped',
    daysSinceStart: 18,
    daysShown: 1,
    dailyViews: 1000,
    dailyBudget: 100,
    durationDays: 7,
    cta: 'LEARN_MORE',
    ctaUrl: 'https://nabila.example/fuchka',
  },
  {
    post: 'po-pinned',
    status: 'running',
    daysSinceStart: 13,
    daysShown: 14,
    dailyViews: 2350,
    dailyBudget: 100,
    durationDays: 20,
    cta: 'FOLLOW',
    goal: 'followers',
    placements: ['feed', 'feels', 'tarntalk'],
    targeting: { ...dhaka, ...rivers, age: { mode: 'range', minAge: 18, maxAge: 40 } },
  },
  {
    post: 'po-day-17',
    status: 'paused',
    daysSinceStart: 1,
    daysShown: 1,
    dailyViews: 1900,
    dailyBudget: 100,
    durationDays: 3,
    cta: 'SEND_MESSAGE',
    goal: 'conversations',
    targeting: { ...dhaka, gender: 'women' },
  },
  {
    post: 'po-seven',
    status: 'pending_payment',
    daysSinceStart: 0,
    daysShown: 0,
    dailyViews: 0,
    dailyBudget: 540,
    durationDays: 14,
    cta: 'NONE',
    goal: 'engagement',
  },
]

/**
 * Each ad starts 0.02 days, about 29 minutes, before the previous one, so no two share a start
 * time. The ad at index 5 began 2.1 days ago and has 1250 views a day. `includes` compares by
 * identity, which works because the objects in the joined list are the same ones as in `videoAds`.
 */
const otherCampaigns: SampleCampaign[] = [...postAds, ...videoAds].map((ad, index) => ({
  ...ad,
  status: 'running',
  daysSinceStart: 2 + index / 50,
  daysShown: 2,
  dailyViews: 900 + 70 * index,
  dailyBudget: 200,
  durationDays: 30,
  goal: ad.cta === 'FOLLOW' ? 'followers' : 'engagement',
  placements: videoAds.includes(ad) ? ['feels'] : ['feed'],
}))

const dayMs = 86_400_000

export function seedCampaigns(state: ServerState): Campaign[] {
  // The numbers depend on the order of the calls: a sample inserted in the middle changes the
  // counts of those after it.
  const random = seededRandom(29)
  // Varies a count between 80 and 120 percent, for random numbers from 0 to 1.
  const varyCount = (count: number) => Math.round(count * (0.8 + 0.4 * random()))

  // Makes one entry for each day and placement, oldest day first. The default placement repeats
  // the one in `seedCampaigns`, because this gets the sample before defaults are filled in; change
  // both together.
  const createDeliveries = ({
    daysSinceStart,
    daysShown,
    dailyViews,
    cta,
    placements = ['feed'],
  }: SampleCampaign): Delivery[] =>
    Array.from({ length: daysShown }, (_, day) =>
      placements.map((placement, index) => {
        // Later placements get less. Of 2350 views in three placements, the shares before
        // variation are about 783, 522 and 392.
        const impressions = varyCount(dailyViews / placements.length / (1 + index / 2))
        // About one view in 28 leads to a click, and without a button there is nothing to click.
        // Follows are in turn about a fifth of the clicks.
        const clicks = cta === 'NONE' ? 0 : varyCount(impressions / 28)
        return {
          date: dhakaDay(state.startedAt - (daysSinceStart - day) * dayMs),
          placement,
          impressions,
          uniqueImpressions: Math.round(impressions * 0.78),
          clicks,
          follows: cta === 'FOLLOW' ? varyCount(clicks / 5) : 0,
        }
      }),
    ).flat()

  // `flatMap` lets a sample without a post vanish by returning an empty list. The ids use the
  // position among all samples, so a missing post leaves a gap and does not renumber the rest.
  return [...nabilasCampaigns, ...otherCampaigns].flatMap((sample, index): Campaign[] => {
    const { post: key, daysSinceStart, daysShown, dailyViews: _dailyViews, ...fields } = sample
    const post = postsOf(state).find(key)
    // With few sample posts, some of the promoted ones don't exist.
    if (!post) return []
    const { status, dailyBudget, durationDays, cta } = fields
    const startedAt = state.ago({ days: daysSinceStart })
    // Noon UTC is 18:00 in Dhaka, so the date is the same in both places.
    const dateAfter = (days: number) =>
      `${dhakaDay(state.startedAt - (daysSinceStart - days) * dayMs)}T12:00:00.000Z`
    const isPaid = status !== 'pending_payment'
    // For `po-pinned`, 13 - 14 + 1 gives 0 days, so its last view was 7 minutes ago. A campaign
    // without shown days has no such time.
    const lastShownAt = daysShown
      ? state.ago({ days: daysSinceStart - daysShown + 1, minutes: 7 })
      : undefined
    // Defaults stand before `...fields`, so a sample can replace them; what follows is calculated
    // and wins over the sample. The end date counts the first day, as in a checkout: 7 days end 6
    // days after the start. A campaign of 100 a day for 7 days has 805 paid, from 700 times 1.15.
    // An unpaid one has a payment page instead of a start time and a payment reference.
    return [
      {
        goal: 'automatic',
        placements: ['feed'],
        targeting: { locationName: 'Global' },
        ...fields,
        id: `ca-${index + 1}`,
        backendCampaignId: `ad_sample_${index + 1}`,
        owner: post.author,
        post: post.id,
        createdAt: startedAt,
        updatedAt: lastShownAt ?? startedAt,
        startDate: dateAfter(0),
        endDate: dateAfter(durationDays - 1),
        startedAt: isPaid ? startedAt : undefined,
        pausedAt: status === 'paused' ? lastShownAt : undefined,
        stoppedAt: status === 'stopped' ? lastShownAt : undefined,
        endedAt: status === 'completed' ? dateAfter(durationDays) : undefined,
        paid: isPaid ? Math.round(dailyBudget * durationDays * 1.15) : 0,
        checkoutUrl: isPaid ? undefined : '/pay/PAY-SAMPLE',
        paymentRef: isPaid ? `TRN-ADS-SAMPLE-${index + 1}` : undefined,
        deliveries: createDeliveries(sample),
        viewers: new Map(),
        lastImpressionAt: lastShownAt,
        lastClickAt: cta === 'NONE' ? undefined : lastShownAt,
        lastFollowAt: cta === 'FOLLOW' ? lastShownAt : undefined,
      },
    ]
  })
}
