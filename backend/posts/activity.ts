/*
 * Learns what a person is interested in from what they watch and do. Every route that reports
 * activity ends in `addInterest`, which adds seconds to the category of the post concerned. The
 * persona route returns those categories, strongest first.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { defineData } from '../state/serverState'
import { postsOf } from './posts'

const activityTypes = [
  'WATCH_TIME',
  'LIKE',
  'COMMENT',
  'SHARE',
  'VIEW',
  'FOLLOW',
  'FRIEND_REQUEST',
  'PROFILE_VISIT',
]

/** How many seconds of watching these activities are worth. */
const secondsByActivity: Record<string, number> = { LIKE: 10, COMMENT: 20, SHARE: 30 }

/** Each person's interest in each category, in seconds of watching. Key: `id` of the person. */
const interestsOf = defineData(() => new Map<number, Map<string, number>>())

type Entry = Record<string, unknown>

function readEntries(call: Call, name: string): Entry[] {
  const entries = call.json(name)
  const isList =
    Array.isArray(entries) && entries.every((entry) => entry && typeof entry === 'object')
  // Null is of type `object` too, so the test for a truthy entry is needed before the handlers
  // destructure it.
  if (!isList) throw new HttpError(400, `"${name}" must be a list.`)
  return entries as Entry[]
}

/**
 * Missing, negative, infinite or unreadable values count as 0, so one bad number cannot lower a
 * sum or turn it into NaN.
 */
const parseSeconds = (value: unknown): number => {
  const seconds = Number(value ?? 0)
  return Number.isFinite(seconds) && seconds > 0 ? seconds : 0
}

/** Adds to the person's interest in the post's category. Ignores posts that are not found. */
function addInterest(call: Call, post: unknown, seconds: number) {
  const interests = interestsOf(call.state).get(call.me.id) ?? new Map<string, number>()
  // Stored before the post is looked up, so the call with 0 seconds in `recordActivity` is enough
  // to create the map.
  interestsOf(call.state).set(call.me.id, interests)
  const id = typeof post === 'number' || typeof post === 'string' ? post : undefined
  const category = postsOf(call.state).find(id)?.category?.name
  if (category) interests.set(category, (interests.get(category) ?? 0) + seconds)
}

function recordActivity(call: Call) {
  const entries = readEntries(call, 'entries')
  // All entries are checked before the first is counted. A bad one at the end would otherwise
  // leave the earlier ones added, and sending the list again would count them twice.
  for (const { activityType, postId, targetUserId } of entries) {
    const isValid =
      activityTypes.includes(String(activityType)) && (postId ?? targetUserId) !== undefined
    if (!isValid) throw new HttpError(400, 'This activity could not be read.')
  }
  // Creates the person's interests, even if no activity is about a known post.
  addInterest(call, undefined, 0)
  // A `LIKE` with 15 seconds of watching adds 25. An activity without a post, such as a visit to a
  // profile, adds nothing.
  for (const { activityType, postId, watchTimeSeconds } of entries)
    addInterest(
      call,
      postId,
      parseSeconds(watchTimeSeconds) + (secondsByActivity[String(activityType)] ?? 0),
    )
  return { accepted: entries.length }
}

export function registerActivityRoutes(server: ApiServer) {
  server.post('v2/activity/sync', recordActivity)
  server.get('v2/activity/persona', (call) => {
    const interests = interestsOf(call.state).get(call.me.id)
    // Before the first activity there is no persona at all; afterwards its list may still be
    // empty.
    if (!interests) return {}
    const ordered = [...interests].sort(([, a], [, b]) => b - a)
    return { persona: { interests: ordered.map(([name]) => name) } }
  })

  server.post('/posts/watch-time/batch', (call) => {
    const items = readEntries(call, 'items')
    // Accepts both spellings of the post's id.
    for (const { post_id, postId, watch_time_seconds } of items)
      addInterest(call, post_id ?? postId, parseSeconds(watch_time_seconds))
    return { accepted: items.length }
  })
  server.post('/posts/:id/watch-time', (call) => {
    addInterest(call, call.param('id'), parseSeconds(call.number('watch_time_seconds')))
    return { accepted: 1 }
  })
}
