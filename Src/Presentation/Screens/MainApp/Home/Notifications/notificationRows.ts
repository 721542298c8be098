import { isSameDay } from '@/Presentation/Translations/dates'
import type { NotificationRecord } from '@/Services/Notifications/notification'

/** In the order in which they stand. */
const SECTIONS = ['waiting', 'new', 'today', 'earlier'] as const
export type Section = (typeof SECTIONS)[number]

/** Stays where it is when it is pressed or answered, until the list is loaded again. */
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

export function sectionOf(notification: NotificationRecord, now = new Date()): Section {
  if (isWaiting(notification)) return 'waiting'
  if (!notification.isRead) return 'new'
  return isSameDay(new Date(notification.createdAt), now) ? 'today' : 'earlier'
}

export const keyOfRow = (row: NotificationListRow): string =>
  row.kind === 'title' ? `title ${row.section}` : row.notification.id

/** Each section under its title; what waits for an answer comes first. */
export const rowsOf = (notifications: ListedNotification[]): NotificationListRow[] =>
  SECTIONS.flatMap((section) => {
    const own = notifications.filter((notification) => notification.section === section)
    const rows = own.map((notification) => ({ kind: 'notification' as const, notification }))
    return own.length ? [{ kind: 'title' as const, section }, ...rows] : []
  })
