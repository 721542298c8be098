import { API_ENDPOINTS, isFinalRefusal, serverNow } from '@/Core/Network'
import { isRecord } from '@/Core/records'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { currentToken } from '@/Core/Session/token'
import { readCache, saveCacheNow, writeCache } from '@/Core/Storage/caches/cacheStorage'
import type { Id } from '@/Core/types'
import { networkState } from '@/Platform/network/network'
import { server } from '@/Services/server'
import { findCampaign } from './campaignLists'
import { listAdCampaigns } from './campaignStore'

/** What a viewer did with a promoted post. */
interface AdEvent {
  campaignId: string
  postId: string
  type: 'impression' | 'click' | 'follow'
  occurredAt: string
  /** For a view: true at most once in 24 hours per viewer and campaign. */
  unique?: boolean
}

interface AdRef {
  campaignId: Id
  postId: Id
}

const QUEUE_KEY = 'ad_campaign_events_v1'
const SEEN_KEY = 'ad_impression_state_v1'
const MAX_EVENTS = 500
const MAX_SEEN = 500
const HOUR_MS = 3_600_000

type Seen = Record<string, { lastSeenAt: number; lastUniqueAt: number }>

const readQueue = (): AdEvent[] => {
  const stored = readCache<AdEvent[]>(QUEUE_KEY)
  return Array.isArray(stored) ? stored : []
}

const readSeen = (): Seen => {
  const stored = readCache<Seen>(SEEN_KEY)
  return isRecord(stored) ? stored : {}
}

/** Whether the viewer owns the campaign: their own views and taps are not counted. */
const isOwnCampaign = ({ campaignId }: AdRef) =>
  findCampaign(listAdCampaigns(), { campaignId }) !== undefined

function enqueue({ campaignId, postId }: AdRef, event: Pick<AdEvent, 'type' | 'unique'>): void {
  const occurredAt = new Date(serverNow()).toISOString()
  const entry = { campaignId: String(campaignId), postId: String(postId), occurredAt, ...event }
  writeCache(QUEUE_KEY, [...readQueue(), entry].slice(-MAX_EVENTS))
  void flushPendingAdEvents()
}

/** Counts a view of a promoted post, at most once in four hours. */
export function recordAdCampaignImpression(ad: AdRef): void {
  if (isOwnCampaign(ad)) return
  const key = `${ad.campaignId}:${ad.postId}`
  const { [key]: previous, ...others } = readSeen()
  const now = serverNow()
  if (previous && now - previous.lastSeenAt < 4 * HOUR_MS) return
  const unique = !previous || now - previous.lastUniqueAt >= 24 * HOUR_MS
  const seen = { lastSeenAt: now, lastUniqueAt: unique ? now : previous.lastUniqueAt }
  const recent = Object.entries(others).slice(1 - MAX_SEEN)
  writeCache(SEEN_KEY, Object.fromEntries([...recent, [key, seen]]))
  enqueue(ad, { type: 'impression', unique })
}

export function recordAdCampaignClick(ad: AdRef): void {
  if (!isOwnCampaign(ad)) enqueue(ad, { type: 'click' })
}

export function recordAdCampaignFollow(ad: AdRef): void {
  if (!isOwnCampaign(ad)) enqueue(ad, { type: 'follow' })
}

const postEvents = (events: AdEvent[]) => server.post(API_ENDPOINTS.ads.events, { events })

/** If the server refuses the events, sends them one by one: an invalid one must not stop others. */
async function sendEvents(events: AdEvent[]): Promise<void> {
  try {
    await postEvents(events)
  } catch (error) {
    if (!isFinalRefusal(error) || events.length === 1) throw error
    for (const event of events) await sendEvents([event]).catch(() => {})
  }
}

let isSending = false

/**
 * Sends the queued events. They are removed from the queue first: if the response is lost, a view
 * may go uncounted, but advertisers never pay for it twice.
 */
async function flushPendingAdEvents(): Promise<void> {
  if (isSending || !currentToken() || !readQueue().length) return
  isSending = true
  const session = sessionNumber()
  try {
    while (session === sessionNumber() && readQueue().length) {
      if ((await networkState()).type === 'none') return
      const events = readQueue()
      writeCache(QUEUE_KEY, [])
      saveCacheNow(QUEUE_KEY)
      await sendEvents(events)
    }
  } catch (error) {
    console.warn('What people did with promoted posts was not sent:', error)
  } finally {
    isSending = false
  }
}
