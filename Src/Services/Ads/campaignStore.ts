import { useSyncExternalStore } from 'react'
import { listParser } from '@/Core/parsers'
import { currentUserId } from '@/Core/Session/currentUserId'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { readCache, writeCache } from '@/Core/Storage/caches/cacheStorage'
import { markFeedRefreshNeeded } from '@/Core/Storage/caches/refreshMarks'
import { readUnsent, storeUnsent } from '@/Core/Storage/unsent'
import type { Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'
import { serverMayLagBehind } from '@/Services/serverMayLagBehind'
import type { AdCampaign } from './campaign'
import {
  hasCampaignId,
  isForPost,
  isLive,
  isOver,
  isPaymentListed,
  matchesDraft,
  mergeDrafts,
  mergeRecent,
  reconcileDrafts,
  reuseUnchanged,
} from './campaignLists'
import { today } from './days'
import { newLocalId } from './promotion'
import { readCampaign } from './readCampaign'

const CACHE_KEY = 'ad_campaigns_v1'

interface AdState {
  owner: string
  /** The campaigns on the server, as last known. */
  campaigns: readonly AdCampaign[]
  /** Unpaid plans made on this phone: for new campaigns, or for changes to live ones. */
  drafts: AdCampaign[]
}

let state: AdState | undefined
let listCache: { state: AdState; day: string; all: AdCampaign[] } | undefined
const listeners = createListeners()

function readState(): AdState {
  const owner = currentUserId()
  if (state?.owner !== owner) {
    state = {
      owner,
      campaigns: listParser(readCampaign)(readCache(CACHE_KEY)) ?? [],
      drafts: listParser(readCampaign)(Object.values(readUnsent('ads', owner))) ?? [],
    }
  }
  return state
}

function updateState(next: Partial<AdState>): void {
  const previous = readState()
  const { owner, campaigns, drafts } = { ...previous, ...next }
  const isSame = campaigns === previous.campaigns && drafts === previous.drafts
  if (isSame) return
  state = { owner, campaigns, drafts }
  if (campaigns !== previous.campaigns) writeCache(CACHE_KEY, campaigns)
  if (drafts !== previous.drafts) {
    storeUnsent('ads', owner, Object.fromEntries(drafts.map((draft) => [draft.id, draft])))
  }
  listeners.notify()
}

onSignOut('clear', () => {
  state = undefined
  listCache = undefined
  listeners.notify()
})

/** Every campaign and draft of the person and their pages, newest first. */
export function listAdCampaigns(): AdCampaign[] {
  const current = readState()
  const day = today()
  if (listCache?.state !== current || listCache.day !== day) {
    listCache = { state: current, day, all: mergeDrafts(current.campaigns, current.drafts) }
  }
  return listCache.all
}

export const useAdCampaigns = (): AdCampaign[] =>
  useSyncExternalStore(listeners.add, listAdCampaigns)

/** The running and paused campaigns that match. */
export const listLiveCampaigns = (matches: (campaign: AdCampaign) => boolean): AdCampaign[] =>
  listAdCampaigns().filter((campaign) => isLive(campaign) && matches(campaign))

/**
 * Merges the server's list into the store. A campaign that has just changed stays as it is while
 * the list may be older than the change. `requestedAt`: when the list was requested.
 */
export function syncAdCampaigns(serverList: AdCampaign[], requestedAt: number): void {
  const { campaigns: previous, drafts } = readState()
  // Ended campaigns never run again: a list entry that shows one as live is stale, so it does not
  // prove that the list includes the latest payments.
  const isKnownOver = (campaign: AdCampaign) =>
    previous.some((other) => isOver(other) && hasCampaignId(other.id)(campaign))
  const trustedList = serverList.filter((campaign) => !isLive(campaign) || !isKnownOver(campaign))
  const recentlyChanged = previous.filter((campaign) => {
    const { answeredAt = 0 } = campaign
    return (
      serverMayLagBehind(answeredAt) &&
      (answeredAt > requestedAt || !isPaymentListed(trustedList)(campaign))
    )
  })
  const campaigns = reuseUnchanged(previous, mergeRecent(serverList, recentlyChanged))
  updateState({ campaigns, drafts: reconcileDrafts(drafts, campaigns, () => newLocalId('ad')) })
}

/** Stores a campaign as the server has just confirmed it. */
export function storeAdCampaign(campaign: AdCampaign): void {
  const isOther = ({ id }: AdCampaign) => !hasCampaignId(id)(campaign)
  const { campaigns, drafts } = readState()
  updateState({
    campaigns: [{ ...campaign, answeredAt: Date.now() }, ...campaigns.filter(isOther)],
    // Removes the draft that is paid now. Changes to an ended campaign become the draft of a new one.
    drafts: reconcileDrafts(drafts, [campaign], () => newLocalId('ad')),
  })
  // The feed is stale: different posts may be promoted now.
  markFeedRefreshNeeded()
}

/** Saves the draft for a post, in place of the previous one. */
export function saveAdCampaignDraft(draft: AdCampaign): void {
  const isSamePost = isForPost([draft.postId, draft.postSnapshot?.id])
  const isOther = (other: AdCampaign) => other.id !== draft.id && !isSamePost(other)
  const paidBefore = listLiveCampaigns(isSamePost)[0]?.totalCharge
  updateState({ drafts: [{ ...draft, paidBefore }, ...readState().drafts.filter(isOther)] })
}

export function deleteAdCampaignDraft(postId: Id): void {
  const isForThisPost = isForPost([postId])
  updateState({ drafts: readState().drafts.filter((draft) => !isForThisPost(draft)) })
}

/** The server's unpaid campaign for a draft: `listAdCampaigns` leaves it out. */
export const findPendingOrder = (draft: AdCampaign): AdCampaign | undefined =>
  readState().campaigns.find(
    (campaign) => campaign.status === 'pending_payment' && matchesDraft(draft)(campaign),
  )
