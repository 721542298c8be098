/*
 * Connects the ad routes to the server and lets staff edit campaigns. Requests of advertisers pass
 * an ownership check and get campaigns back in one serialized form, which the staff editor uses
 * too. Events from apps take another path: the whole list is parsed first, then each event is
 * counted or skipped. A campaign can be stopped by its manager or ended by a staff edit, and both
 * ways go through `endCampaign`.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { isOwnPost } from '../posts/access'
import { postsOf } from '../posts/posts'
import { serializePost } from '../posts/serialize'
import { hasPagePermission, pagesOf } from '../state/pages'
import type { ServerState } from '../state/serverState'
import { settingsOf } from '../state/settings'
import { type Campaign, isShown } from './campaign'
import { campaignsOf, countAdEvent, endCampaign, priceOf, statsOf } from './campaigns'
import { checkout } from './checkout'

/** Whether the campaign is the caller's own, or of a page to which they have full access. */
function isManagedBy({ state, me }: Call, { post, owner }: Campaign): boolean {
  // For a page's post the page decides, not `owner`: a campaign started by one person with full
  // access can be managed by another, and its starter loses it together with the access.
  const { page } = postsOf(state).get(post)
  if (page === undefined) return owner === me.id
  return hasPagePermission(state, me, pagesOf(state).pages.get(page), 'full_access')
}

/**
 * Turns a campaign into what the app receives. The owner, the deliveries and the map of viewers
 * stay on the server; the numbers from them are sent as `stats`.
 */
function serializeCampaign(state: ServerState, campaign: Campaign) {
  const {
    owner: _owner,
    post: postId,
    paid,
    deliveries: _deliveries,
    viewers: _viewers,
    ...rest
  } = campaign
  const post = postsOf(state).get(postId)
  const { page, user, ...snapshot } = serializePost(state, post, undefined)
  // A post by a page is shown under the page, any other under its user.
  const author = (page ?? user) as Record<string, unknown>
  const { currency, vatRate } = settingsOf(state).ads
  // The order of the spreads matters: once something is paid, that amount replaces the calculated
  // `totalCharge`. If 805 was paid and the current plan would cost 460, the app gets 805. For an
  // unpaid campaign the spread of `false` adds nothing, and the calculated price stays.
  return {
    ...rest,
    ...priceOf(state, campaign),
    ...(paid > 0 && { totalCharge: paid }),
    postId: post.post_id,
    pricing: { currency, vatRate },
    postSnapshot: {
      ...snapshot,
      page,
      user,
      postDetails: post.content,
      userDetails: {
        name: author.name,
        image: author.image,
        userId: author.user_id,
        pageId: post.page,
      },
    },
    stats: statsOf(state, campaign),
  }
}

/**
 * The allowed changes of status. `pending_payment` and `completed` appear in no `from` list, so a
 * campaign can neither be resumed without payment nor be revived after its end.
 */
const actions = {
  pause: { from: ['running'], to: 'paused' },
  resume: { from: ['paused'], to: 'running' },
  stop: { from: ['running', 'paused'], to: 'stopped' },
} as const

function changeCampaignStatus(call: Call) {
  const { state } = call
  const campaign = campaignsOf(state).get(call.param('id'))
  // Answers 404 instead of 403, which would tell the caller that the campaign is someone else's.
  if (!isManagedBy(call, campaign)) throw new HttpError(404, 'This campaign is not available.')
  const action = call.choice('action', ['pause', 'resume', 'stop'])
  if (!action) throw new HttpError(400, 'Please choose what to do with the campaign.')
  const { from, to } = actions[action]
  // A repeated request succeeds too: the response to the first one may have been lost.
  if (campaign.status === to) return serializeCampaign(state, campaign)
  // `some` compares with a status of any kind, while `includes` on these narrow constant lists
  // would accept just their own values as an argument.
  if (!from.some((status) => status === campaign.status))
    throw new HttpError(400, 'This campaign is over, or has not begun.')
  if (to === 'stopped') endCampaign(state, campaign, to)
  else {
    const now = new Date().toISOString()
    // Resuming sets this to `undefined`, which clears the time of the earlier pause.
    const pausedAt = to === 'paused' ? now : undefined
    Object.assign(campaign, { status: to, updatedAt: now, pausedAt })
  }
  return serializeCampaign(state, campaign)
}

const eventTypes = ['impression', 'click', 'follow'] as const

/** Counts views, clicks and follows of ads, except by people who may post as the ad's author. */
function countEvents(call: Call) {
  const { state, me } = call
  const events = call.json('events')
  if (!Array.isArray(events)) throw new HttpError(400, 'Please send a list of events.')
  // Parsing everything before counting makes the request all or nothing: one unknown type refuses
  // the list before any event of it has changed a number.
  const parsedEvents = events.map((event) => {
    // A `null` in the list becomes an empty object, so it gets the 400 below and not a TypeError.
    const { type, campaignId } = (event ?? {}) as Record<string, unknown>
    const knownType = eventTypes.find((name) => name === type)
    if (!knownType) throw new HttpError(400, 'An event has no known type.')
    return { type: knownType, campaign: campaignsOf(state).find(String(campaignId)) }
  })
  let accepted = 0
  for (const { type, campaign } of parsedEvents) {
    // Skipped without an error, because an app may still report a view of an ad that has ended
    // meanwhile.
    if (!campaign || !isShown(campaign)) continue
    if (isOwnPost(state, me, postsOf(state).get(campaign.post))) continue
    // The result may be lower than the number of events sent. Of three events, one for an unknown
    // campaign and one for the caller's own ad, at most 1 is accepted.
    if (countAdEvent(state, campaign, type, me.id)) accepted += 1
  }
  return { accepted }
}

export function register(server: ApiServer) {
  server.get('/ads/config', ({ state }) => settingsOf(state).ads)
  server.post('/ads/checkout', checkout)
  server.get('/ads/campaigns', (call) =>
    campaignsOf(call.state)
      .newestFirst()
      .filter((campaign) => isManagedBy(call, campaign))
      .map((campaign) => serializeCampaign(call.state, campaign)),
  )
  server.patch('/ads/campaigns/:id', changeCampaignStatus)
  server.post('/ads/events', countEvents)

  server.staff.makeEditable<Campaign>('campaign', {
    records: campaignsOf,
    // Staff can set the status directly, so the ending steps are caught up on here. They run on
    // the change from a live status to an ended one; a later edit of an ended campaign does not
    // repeat them. The cast just satisfies the type of `endCampaign`: the value can be `completed`
    // as well.
    onChange(state, campaign, before) {
      const { status } = campaign
      const isOver = (value: string) => value === 'stopped' || value === 'completed'
      if (isOver(status) && !isOver(before.status))
        endCampaign(state, campaign, status as 'stopped')
    },
    serialize: serializeCampaign,
  })
}
