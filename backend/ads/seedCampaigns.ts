import { videoAds } from '../dodar/seedVideos'
import { postsOf } from '../posts/posts'
import { postAds } from '../posts/seed/sponsored'
import { steadyRandom, type World } from '../world/world'
import { type Campaign, type Delivery, dhakaDay, type PostAd } from './campaign'

type Sketch = PostAd &
  Pick<Campaign, 'status' | 'dailyBudget' | 'durationDays'> &
  Partial<Omit<Campaign, 'post'>> & {
    /**
     * `begun`: days since its start. `shown`: days on which it was shown. `views`: views per day.
     */
    begun: number
    shown: number
    views: number
  }

const dhaka = { locationName: 'Dhaka, Bangladesh', radiusKm: 40 }
const rivers = { interests: ['Rivers', 'Photography'], categoryIds: [] }

/** Nabila's campaigns, one in each status, and one of her page. `seedWallets` has her payments. */
const own: Sketch[] = [
  {
    post: 'po-day-149',
    status: 'completed',
    begun: 50,
    shown: 7,
    views: 2300,
    dailyBudget: 100,
    durationDays: 7,
    cta: 'NONE',
  },
  {
    post: 'po-balcony',
    status: 'completed',
    begun: 1,
    shown: 1,
    views: 2300,
    dailyBudget: 100,
    durationDays: 1,
    cta: 'FOLLOW',
    goal: 'followers',
  },
  {
    post: 'po-day-50',
    status: 'stopped',
    begun: 18,
    shown: 1,
    views: 1000,
    dailyBudget: 100,
    durationDays: 7,
    cta: 'LEARN_MORE',
    ctaUrl: 'https://nabila.example/fuchka',
  },
  {
    post: 'po-pinned',
    status: 'running',
    begun: 13,
    shown: 14,
    views: 2350,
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
    begun: 1,
    shown: 1,
    views: 1900,
    dailyBudget: 100,
    durationDays: 3,
    cta: 'SEND_MESSAGE',
    goal: 'conversations',
    targeting: { ...dhaka, gender: 'women' },
  },
  {
    post: 'po-seven',
    status: 'pending_payment',
    begun: 0,
    shown: 0,
    views: 0,
    dailyBudget: 540,
    durationDays: 14,
    cta: 'NONE',
    goal: 'engagement',
  },
]

const others: Sketch[] = [...postAds, ...videoAds].map((ad, index) => ({
  ...ad,
  status: 'running',
  begun: 2 + index / 50,
  shown: 2,
  views: 900 + 70 * index,
  dailyBudget: 200,
  durationDays: 30,
  goal: ad.cta === 'FOLLOW' ? 'followers' : 'engagement',
  placements: videoAds.includes(ad) ? ['feels'] : ['feed'],
}))

const dayMs = 86_400_000

export function seedCampaigns(world: World): Campaign[] {
  const random = steadyRandom(29)
  const about = (count: number) => Math.round(count * (0.8 + 0.4 * random()))

  const deliveriesOf = ({ begun, shown, views, cta, placements = ['feed'] }: Sketch): Delivery[] =>
    Array.from({ length: shown }, (_, day) =>
      placements.map((placement, place) => {
        const impressions = about(views / placements.length / (1 + place / 2))
        const clicks = cta === 'NONE' ? 0 : about(impressions / 28)
        return {
          date: dhakaDay(world.startedAt - (begun - day) * dayMs),
          placement,
          impressions,
          uniqueImpressions: Math.round(impressions * 0.78),
          clicks,
          follows: cta === 'FOLLOW' ? about(clicks / 5) : 0,
        }
      }),
    ).flat()

  return [...own, ...others].flatMap((sketch, index): Campaign[] => {
    const { post: key, begun, shown, views: _views, ...fields } = sketch
    const post = postsOf(world).find(key)
    // With few sample posts, some of the promoted ones don't exist.
    if (!post) return []
    const { status, dailyBudget, durationDays, cta } = fields
    const startedAt = world.ago({ days: begun })
    const day = (after: number) =>
      `${dhakaDay(world.startedAt - (begun - after) * dayMs)}T12:00:00.000Z`
    const isPaid = status !== 'pending_payment'
    const lastAt = shown ? world.ago({ days: begun - shown + 1, minutes: 7 }) : undefined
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
        updatedAt: lastAt ?? startedAt,
        startDate: day(0),
        endDate: day(durationDays - 1),
        startedAt: isPaid ? startedAt : undefined,
        pausedAt: status === 'paused' ? lastAt : undefined,
        stoppedAt: status === 'stopped' ? lastAt : undefined,
        endedAt: status === 'completed' ? day(durationDays) : undefined,
        paid: isPaid ? Math.round(dailyBudget * durationDays * 1.15) : 0,
        checkoutUrl: isPaid ? undefined : '/pay/PAY-SAMPLE',
        paymentRef: isPaid ? `TRN-ADS-SAMPLE-${index + 1}` : undefined,
        deliveries: deliveriesOf(sketch),
        viewers: new Map(),
        lastImpressionAt: lastAt,
        lastClickAt: cta === 'NONE' ? undefined : lastAt,
        lastFollowAt: cta === 'FOLLOW' ? lastAt : undefined,
      },
    ]
  })
}
