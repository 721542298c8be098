import { useSyncExternalStore } from 'react'
import { listOf } from '@/Core/readers'
import { ownId } from '@/Core/Session/ownId'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { readCache, writeCache } from '@/Core/Storage/caches/cacheStorage'
import { markFeedRefreshNeeded } from '@/Core/Storage/caches/refreshMarks'
import { keepUnsent, readUnsent } from '@/Core/Storage/unsent'
import { createListeners } from '@/Platform/listeners'
import { mayBeStale } from '@/Services/mayBeStale'
import type { AdCampaign } from './campaign'
import {
  isCampaign,
  isForPost,
  isKnownIn,
  isLive,
  isOrderOf,
  isOver,
  keepSame,
  settleDrafts,
  withDrafts,
  withLater,
} from './campaignLists'
import { today } from './days'
import { newLocalId } from './promotion'
import { readCampaign } from './readCampaign'

const STORED_AS = 'ad_campaigns_v1'

interface Held {
  owner: string
  /** The campaigns on the server, as last known. */
  campaigns: readonly AdCampaign[]
  /** Unpaid plans made on this phone: for new campaigns, or for changes to live ones. */
  drafts: AdCampaign[]
}

let held: Held | undefined
let shown: { of: Held; day: string; all: AdCampaign[] } | undefined
const listeners = createListeners()

function read(): Held {
  const owner = ownId()
  if (held?.owner !== owner) {
    held = {
      owner,
      campaigns: listOf(readCampaign)(readCache(STORED_AS)) ?? [],
      drafts: listOf(readCampaign)(Object.values(readUnsent('ads', owner))) ?? [],
    }
  }
  return held
}

function change(next: Partial<Held>): void {
  const before = read()
  const { owner, campaigns, drafts } = { ...before, ...next }
  const isSame = campaigns === before.campaigns && drafts === before.drafts
  if (isSame) return
  held = { owner, campaigns, drafts }
  if (campaigns !== before.campaigns) writeCache(STORED_AS, campaigns)
  if (drafts !== before.drafts) {
    keepUnsent('ads', owner, Object.fromEntries(drafts.map((draft) => [draft.id, draft])))
  }
  listeners.notify()
}

onSignOut('clear', () => {
  held = undefined
  shown = undefined
  listeners.notify()
})

/** Every campaign and draft of the person and their pages, newest first. */
export function listAdCampaigns(): AdCampaign[] {
  const of = read()
  const day = today()
  if (shown?.of !== of || shown.day !== day) {
    shown = { of, day, all: withDrafts(of.campaigns, of.drafts) }
  }
  return shown.all
}

export const useAdCampaigns = (): AdCampaign[] =>
  useSyncExternalStore(listeners.add, listAdCampaigns)

/** The running and paused campaigns that match `which`. */
export const paidCampaigns = (which: (campaign: AdCampaign) => boolean): AdCampaign[] =>
  listAdCampaigns().filter((campaign) => isLive(campaign) && which(campaign))

/** Merges the server's list into the store. `askedAt`: when the list was requested. */
export function syncAdCampaigns(listed: AdCampaign[], askedAt: number): void {
  const { campaigns: before, drafts } = read()
  // Ended campaigns never run again: a list entry that shows one as live is stale, so it does not
  // prove that the list includes the latest payments.
  const isStopped = (campaign: AdCampaign) =>
    before.some((own) => isOver(own) && isCampaign(own.id)(campaign))
  const reliable = listed.filter((campaign) => !isLive(campaign) || !isStopped(campaign))
  const later = before.filter((campaign) => {
    const { answeredAt = 0 } = campaign
    return mayBeStale(answeredAt) && (answeredAt > askedAt || !isKnownIn(reliable)(campaign))
  })
  const campaigns = keepSame(before, withLater(listed, later))
  change({ campaigns, drafts: settleDrafts(drafts, campaigns, () => newLocalId('ad')) })
}

/** Stores a campaign as the server has just confirmed it. */
export function takeAdCampaign(campaign: AdCampaign): void {
  const isOther = ({ id }: AdCampaign) => !isCampaign(id)(campaign)
  const { campaigns, drafts } = read()
  change({
    campaigns: [{ ...campaign, answeredAt: Date.now() }, ...campaigns.filter(isOther)],
    drafts: settleDrafts(drafts, [campaign], () => newLocalId('ad')),
  })
  // The feed is stale: different posts may be promoted now.
  markFeedRefreshNeeded()
}

/** Saves the draft for a post, in place of the previous one. */
export function saveAdCampaignDraft(draft: AdCampaign): void {
  const isSamePost = isForPost([draft.postId, draft.postSnapshot?.id])
  const isOther = (other: AdCampaign) => other.id !== draft.id && !isSamePost(other)
  const paidBefore = paidCampaigns(isSamePost)[0]?.totalCharge
  change({ drafts: [{ ...draft, paidBefore }, ...read().drafts.filter(isOther)] })
}

/** The server's unpaid campaign for a draft: `listAdCampaigns` leaves it out. */
export const waitingOrderOf = (draft: AdCampaign): AdCampaign | undefined =>
  read().campaigns.find(
    (campaign) => campaign.status === 'pending_payment' && isOrderOf(draft)(campaign),
  )
