/*
 * Starts or changes a promotion of a post and collects what is still owed for it. A request passes
 * three checks before any money moves: the post may be promoted by the caller, the campaign fits
 * the post and is not over, and the plan keeps within the limits from the settings. The price of
 * the plan then decides the route: a sufficient balance is charged at once, a smaller one leads to
 * a payment page. Both routes end in the same launch step, which runs later on the second route,
 * when the payment reports success.
 */
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { findVisiblePost, isOwnPost, maySeePost } from '../posts/access'
import type { Post } from '../posts/post'
import { hasPagePermission, pagesOf } from '../state/pages'
import { settingsOf } from '../state/settings'
import { balancesOf, charge, takaToCents, toDollars } from '../wallet/ledger'
import { openPayment, returnPaths } from '../wallet/payments'
import {
  type Button,
  buttonLabels,
  type Campaign,
  dhakaDay,
  goals,
  hasBegun,
  type Plan,
  placements,
} from './campaign'
import { campaignsOf, payerOf, priceOf } from './campaigns'

const dayMs = 86_400_000
const linkPattern = /^(https?:\/\/[^\s/.]+\.[^\s]+|mailto:[^\s@]+@[^\s@]+|tel:\+?[\d -]{3,})$/i
const buttons = Object.keys(buttonLabels) as Button[]
/**
 * Declared as `Button[]` so that `includes` accepts any button, also one outside this list.
 */
const buttonsWithLink: readonly Button[] = [
  'LEARN_MORE',
  'SIGN_UP',
  'SHOP_NOW',
  'BOOK_NOW',
  'CONTACT_US',
]

/** The post to promote: a public one by the caller, or by a page to which they have full access. */
function findPromotablePost(call: Call): Post {
  const { state, me } = call
  const post = findVisiblePost(call, call.required('postId'))
  const page = post.page === undefined ? undefined : pagesOf(state).pages.get(post.page)
  // For a page's post, being allowed to post as the page is not enough: full access is needed too,
  // because a checkout can spend money.
  if (!isOwnPost(state, me, post) || (page && !hasPagePermission(state, me, page, 'full_access')))
    throw new HttpError(403, 'Only the author can promote this post.')
  // Passing `undefined` as the viewer asks what somebody without an account would see, so a post
  // for a limited audience fails here even though its author sees it.
  if (!maySeePost(state, undefined, post))
    throw new HttpError(400, 'You can only promote posts that everyone can see.')
  return post
}

/**
 * `earliestStart` is passed for a campaign that has already begun, whose start may lie in the
 * past. Without it the earliest start is today in Dhaka.
 */
function readPlan(call: Call, earliestStart?: string): Plan {
  const limits = settingsOf(call.state).ads
  const [startDate, endDate] = [call.required('startDate'), call.required('endDate')]
  // Both the first and the last day count: March 1 to March 7 is a difference of 6 days, plus 1
  // gives 7. Cutting the texts to the date makes both parse as midnight UTC, so the result is a
  // whole number, or NaN for a text that is no date.
  const days = (Date.parse(endDate.slice(0, 10)) - Date.parse(startDate.slice(0, 10))) / dayMs + 1
  const dailyBudget = call.number('dailyBudget') ?? 0
  const cta = call.choice('cta', buttons) ?? 'NONE'
  const ctaUrl = call.text('ctaUrl')?.trim() || undefined
  // Dates in the form YYYY-MM-DD sort as text in the order of time, so comparing the strings is
  // enough.
  const startsInTime = startDate.slice(0, 10) >= (earliestStart?.slice(0, 10) ?? dhakaDay())
  if (!startsInTime || endDate.slice(0, 10) < dhakaDay())
    throw new HttpError(400, 'A campaign cannot run in the past.')
  // Written as a negated range because comparisons with NaN are false: an unreadable date is
  // refused here, while `days < minimum || days > maximum` would let it through.
  if (!(days >= limits.minimumDurationDays && days <= limits.maximumDurationDays))
    throw new HttpError(400, 'This is too short or too long for a campaign.')
  if (dailyBudget < limits.minimumDailyBudget || dailyBudget > limits.maximumDailyBudget)
    throw new HttpError(400, 'This budget is too small or too large.')
  if (buttonsWithLink.includes(cta) && !linkPattern.test(ctaUrl ?? ''))
    throw new HttpError(400, 'This button needs a link that works.')
  const sentPlacements = call.texts('placements') ?? []
  // Filtering the known placements, not the sent ones, gives a fixed order without duplicates.
  const validPlacements = placements.filter((placement) => sentPlacements.includes(placement))
  // Fewer valid placements than distinct sent ones means that an unknown name was among them. For
  // `feed`, `feed` and `x` the set has 2 entries but 1 is valid, so the request fails.
  if (validPlacements.length === 0 || validPlacements.length < new Set(sentPlacements).size)
    throw new HttpError(400, 'Please choose where the campaign shows.')
  return {
    goal: call.choice('goal', goals) ?? 'automatic',
    cta,
    ctaUrl,
    startDate,
    endDate,
    dailyBudget,
    durationDays: days,
    placements: validPlacements,
    targeting: call.json('targeting'),
  }
}

/**
 * Starts or changes a campaign, paid from the wallet of the post's author, or on a payment page if
 * the balance is too low. A change costs only what exceeds the amount that is already paid.
 */
export function checkout(call: Call) {
  const { state, me } = call
  const post = findPromotablePost(call)
  const campaigns = campaignsOf(state)
  const existing = campaigns.find(call.required('campaignId'))
  if (existing && existing.post !== post.id)
    throw new HttpError(409, 'This campaign belongs to another post.')
  if (existing?.status === 'stopped' || existing?.status === 'completed')
    throw new HttpError(409, 'This campaign is over. Please start a new one.')
  // A campaign that has begun may keep its start date; otherwise, changing it on its third day
  // would be refused as running in the past.
  const plan = readPlan(
    call,
    existing?.startedAt && hasBegun(existing) ? existing.startDate : undefined,
  )
  const { totalCharge } = priceOf(state, plan)
  const { currency, vatRate } = settingsOf(state).ads

  const now = new Date().toISOString()
  // A new campaign stays outside the records for now. It is added after the payment page was
  // opened or the wallet was charged, so an error in either leaves no campaign behind.
  const campaign: Campaign = existing ?? {
    ...plan,
    id: `ca-${campaigns.all().length + 1}`,
    backendCampaignId: call.required('campaignId'),
    owner: me.id,
    post: post.id,
    status: 'pending_payment',
    createdAt: now,
    updatedAt: now,
    paid: 0,
    deliveries: [],
    viewers: new Map(),
  }
  const baseResponse = { campaignId: campaign.id, pricing: { currency, vatRate } }
  // With 805 already paid, a plan for 1150 owes 345. A cheaper plan owes 0: nothing is paid back.
  const owedCents = takaToCents(Math.max(0, totalCharge - campaign.paid))
  const payer = payerOf(post)

  // Applies the plan of this request, which the closure keeps until the payment settles.
  // `startedAt` survives later changes, a pause is lifted, and `paid` never sinks, so going back
  // to a dearer plan that was paid before costs nothing more.
  const launch = (paymentRef = campaign.paymentRef) => {
    const launchedAt = new Date().toISOString()
    Object.assign(campaign, plan, {
      status: 'running',
      updatedAt: launchedAt,
      startedAt: campaign.startedAt ?? launchedAt,
      pausedAt: undefined,
      paid: Math.max(campaign.paid, totalCharge),
      paymentRef,
      checkoutUrl: undefined,
      checkoutReturnUrlPrefix: undefined,
    })
  }

  if (balancesOf(state, payer).available < owedCents) {
    const payment = openPayment(call, {
      cents: owedCents,
      title: 'Promotion of a post',
      returnPath: returnPaths.campaign,
      // Must run after `openPayment` has returned, since it reads `payment`. Any result but
      // success leaves the campaign as it was.
      settle: (result) => result === 'success' && launch(payment.paymentReference),
    })
    // An unpaid campaign takes the new plan at once and keeps the address of its payment page. One
    // that is running or paused keeps its old plan until the payment succeeds.
    if (campaign.status === 'pending_payment') {
      const { checkoutUrl, returnUrlPrefix: checkoutReturnUrlPrefix } = payment
      Object.assign(campaign, plan, { updatedAt: now, checkoutUrl, checkoutReturnUrlPrefix })
    }
    if (!existing) campaigns.add(campaign)
    // The payment covers the whole owed amount, while this is just the shortfall: with 500 cents
    // owed and 200 available, 300 are missing.
    const missingAmount = toDollars(owedCents - balancesOf(state, payer).available)
    return {
      ...baseResponse,
      ...payment,
      missingAmount,
      paymentMode: 'hosted',
      status: 'pending_payment',
    }
  }

  if (owedCents > 0) {
    // Spreading the text splits it by code points, so the cut after 40 cannot halve an emoji.
    const description = `Promotion: ${[...post.content].slice(0, 40).join('')}`
    charge(state, payer, owedCents, { type: 'AD_SPEND', description })
  }
  // Comes after the charge, so a failed charge starts nothing. A changed campaign keeps its first
  // payment reference.
  launch(campaign.paymentRef ?? `TRN-ADS-${Date.now().toString(36).toUpperCase()}`)
  if (!existing) campaigns.add(campaign)
  const { paymentRef: paymentReference } = campaign
  return { ...baseResponse, paymentReference, paymentMode: 'wallet', status: 'running' }
}
