import { useSyncExternalStore } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { currentToken } from '@/Core/Session/token'
import { appState } from '@/Platform/frame/appState'
import { createListeners } from '@/Platform/listeners'
import { fetchChatUnreadCount } from '@/Services/Messages/chatCalls'
import { isRealtimeAway, isRealtimeHere } from '@/Services/Realtime/realtime'
import { fetchUnreadCount } from './notificationCalls'

export interface UnreadCounts {
  notifications: number
  messages: number
}

const NONE: UnreadCounts = { notifications: 0, messages: 0 }

let counts = NONE
/** Numbers the changes, since an answer that was asked for before one of them knows less. */
let changes = 0
const listeners = createListeners()

function change(next: Partial<UnreadCounts>) {
  changes += 1
  const { notifications = counts.notifications, messages = counts.messages } = next
  if (notifications === counts.notifications && messages === counts.messages) return
  counts = { notifications, messages }
  listeners.notify()
}

let askedAt = 0
/** The change that began with the latest question. */
let asked = 0
let soon: ReturnType<typeof setTimeout> | undefined

/** Asks the server again. What is shown stays when that fails. */
export async function refreshUnreadCounts(): Promise<void> {
  clearTimeout(soon)
  soon = undefined
  if (!currentToken()) return
  askedAt = Date.now()
  changes += 1
  const own = changes
  asked = own
  try {
    const [notifications, messages] = await Promise.all([
      fetchUnreadCount(),
      fetchChatUnreadCount(),
    ])
    if (own === changes) change({ notifications, messages })
    else if (own === asked) refreshUnreadCountsSoon()
  } catch {
    // The next round asks again.
  }
}

/** Many live events that come together are one question. */
const TOGETHER_MS = 1000
const CONNECTING_MS = 3000

/** After a live event. */
export function refreshUnreadCountsSoon(waitMs = TOGETHER_MS): void {
  soon ??= setTimeout(() => void refreshUnreadCounts(), waitMs)
}

/** At a start the live connection is about to stand, after which they are asked for anyway. */
export function refreshUnreadCountsOnce(): void {
  if (isRealtimeHere() || isRealtimeAway()) void refreshUnreadCounts()
  else refreshUnreadCountsSoon(CONNECTING_MS)
}

const PERIOD_MS = 15_000
const LIVE_PERIOD_MS = 120_000

/** Keeps up with what nothing else tells; a live connection tells nearly everything. */
export function watchUnreadCounts(): () => void {
  const timer = setInterval(() => {
    const isDue = !isRealtimeHere() || Date.now() - askedAt >= LIVE_PERIOD_MS
    if (isDue && appState() === 'active') void refreshUnreadCounts()
  }, PERIOD_MS)
  return () => clearInterval(timer)
}

export function addUnreadNotification(): void {
  change({ notifications: counts.notifications + 1 })
}

/** After everything was marked as read. */
export function resetNotificationBadge(): void {
  change({ notifications: 0 })
}

export const useUnreadCounts = (): UnreadCounts => useSyncExternalStore(listeners.add, () => counts)

onSignOut('clear', () => change(NONE))
