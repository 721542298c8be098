import { serverNow } from '@/Core/Network'
import { isSameDay } from '@/Presentation/Translations/dates'
import type { NotificationRecord } from '@/Services/Notifications/notification'

/** In display order. */
const SECTIONS = ['waiting', 'new', 'today', 'earlier'] as const
type Section = (typeof SECTIONS)[number]

/** A notification stays in its section after a press or an answer, until the person refreshes. */
export interface ListedNotification extends NotificationRecord {
  section: Section
}

export type NotificationListRow =
  { kind: 'title'; section: Section } | { kind: 'notification'; notification: ListedNotification }

const ANSWERED = ['ACCEPTED', 'DECLINED']

function isWaiting({ kind, friendshipStatus, pageRoleId }: NotificationRecord): boolean {
  if (kind === 'PAGE_ACCESS_INVITE') return pageRoleId !== undefined
  return (
    kind === 'FRIEND_REQUEST' &&
    friendshipStatus !== undefined &&
    !ANSWERED.includes(friendshipStatus)
  )
}

export function sectionOf(notification: NotificationRecord, now = new Date(serverNow())): Section {
  if (isWaiting(notification)) return 'waiting'
  if (!notification.isRead) return 'new'
  return isSameDay(new Date(notification.createdAt), now) ? 'today' : 'earlier'
}

export const keyOfRow = (row: NotificationListRow): string =>
  row.kind === 'title' ? `title ${row.section}` : row.notification.id

/** Messages from one sender share a row. A page and its owner count as two senders. */
const groupOf = ({ id, kind, actorId, actorName }: NotificationRecord): string =>
  kind === 'MESSAGE' && actorId ? `${actorId} ${actorName}` : id

export const isInOneRow = (one: NotificationRecord, other: NotificationRecord): boolean =>
  groupOf(one) === groupOf(other)

/** Each section under its title; what waits for an answer comes first. */
export function rowsOf(notifications: ListedNotification[]): NotificationListRow[] {
  const latest = new Map<string, ListedNotification>()
  for (const one of notifications.toReversed()) latest.set(groupOf(one), one)
  return SECTIONS.flatMap((section) => {
    const own = notifications.filter(
      (one) => one.section === section && latest.get(groupOf(one)) === one,
    )
    const rows = own.map((notification) => ({ kind: 'notification' as const, notification }))
    return own.length ? [{ kind: 'title' as const, section }, ...rows] : []
  })
}
