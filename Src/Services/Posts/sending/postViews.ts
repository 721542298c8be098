import { onSignOut } from '@/Core/Session/sessionTasks'
import { markPostSeen } from '@/Services/Activity/activityQueue'
import { recordPostView } from './postActions'

const HOUR_MS = 3_600_000

/** When a view of each post was last counted, in any list. */
const recentPostViews = new Map<string, number>()
// Views by the next person on this phone count anew.
onSignOut('clear', () => recentPostViews.clear())

/** Whether to count a view of the post. If so, further views do not count for an hour. */
export function countsAsNewView(postKey: string, now = Date.now()): boolean {
  if (!postKey || now - (recentPostViews.get(postKey) ?? Number.NEGATIVE_INFINITY) < HOUR_MS)
    return false
  recentPostViews.set(postKey, now)
  return true
}

/**
 * Reports a view to the server. Call it only if `countsAsNewView` has returned true. If the report
 * fails, returns `undefined`, and the next view counts as new again. `signalText`: for the activity
 * log.
 */
export async function sendView(
  postKey: string,
  signalText?: string,
): Promise<{ viewCount?: number } | undefined> {
  markPostSeen(postKey, signalText)
  try {
    return { viewCount: await recordPostView(postKey) }
  } catch {
    recentPostViews.delete(postKey)
    return undefined
  }
}
