import { onSignOut } from '@/Core/Session/sessionTasks'
import { markPostSeen } from '@/Services/Activity/activityQueue'
import { recordPostView } from './postActions'

const HOUR_MS = 3_600_000

/** When each post was last counted, whichever list showed it. */
const recentPostViews = new Map<string, number>()
// The next person on this phone sees them for the first time.
onSignOut('clear', () => recentPostViews.clear())

/** Whether a view may count now; from then on the post waits for an hour. */
export function claimView(postKey: string, now = Date.now()): boolean {
  if (!postKey || now - (recentPostViews.get(postKey) ?? Number.NEGATIVE_INFINITY) < HOUR_MS)
    return false
  recentPostViews.set(postKey, now)
  return true
}

/** Counts a claimed view. Gives the server's count; when it does not answer, the claim ends. */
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
