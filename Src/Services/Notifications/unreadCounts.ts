import { useSyncExternalStore } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { currentToken } from '@/Core/Session/token'
import { createListeners } from '@/Platform/listeners'
import { fetchChatUnreadCount } from '@/Services/Messages/chatCalls'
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
  listeners.tell()
}

/** Asks the server again. What is shown stays when that fails. */
export async function refreshUnreadCounts(): Promise<void> {
  if (!currentToken()) return
  changes += 1
  const own = changes
  try {
    const [notifications, messages] = await Promise.all([
      fetchUnreadCount(),
      fetchChatUnreadCount(),
    ])
    if (own === changes) change({ notifications, messages })
  } catch {
    // The next round asks again.
  }
}

const TOGETHER_MS = 1000
let soon: ReturnType<typeof setTimeout> | undefined

/** After a live event: many that come together are one question. */
export function refreshUnreadCountsSoon(): void {
  if (soon) return
  soon = setTimeout(() => {
    soon = undefined
    void refreshUnreadCounts()
  }, TOGETHER_MS)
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
