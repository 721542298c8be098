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

function needsAnswer({ kind, friendshipStatus, pageRoleId }: NotificationRecord): boolean {
  if (kind === 'PAGE_ACCESS_INVITE') return pageRoleId !== undefined
  return (
    kind === 'FRIEND_REQUEST' &&
    friendshipStatus !== undefined &&
    !ANSWERED.includes(friendshipStatus)
  )
}

export function sectionOf(notification: NotificationRecord, now = new Date(serverNow())): Section {
  if (needsAnswer(notification)) return 'waiting'
  if (!notification.isRead) return 'new'
  return isSameDay(new Date(notification.createdAt), now) ? 'today' : 'earlier'
}

export const keyOfRow = (row: NotificationListRow): string =>
  row.kind === 'title' ? `title ${row.section}` : row.notification.id

/** Messages from one sender share a row. A page and its owner count as two senders. */
const groupKeyOf = ({ id, kind, actorId, actorName }: NotificationRecord): string =>
  kind === 'MESSAGE' && actorId ? `${actorId} ${actorName}` : id

export const isSameGroup = (a: NotificationRecord, b: NotificationRecord): boolean =>
  groupKeyOf(a) === groupKeyOf(b)

/**
 * Each section under its title; what waits for an answer comes first. Of a group, such as the
 * messages from one sender, only the newest notification is shown.
 */
export function buildSectionRows(notifications: ListedNotification[]): NotificationListRow[] {
  const latestByGroup = new Map<string, ListedNotification>()
  for (const item of notifications.toReversed()) latestByGroup.set(groupKeyOf(item), item)
  return SECTIONS.flatMap((section) => {
    const inSection = notifications.filter(
      (item) => item.section === section && latestByGroup.get(groupKeyOf(item)) === item,
    )
    const rows = inSection.map((notification) => ({ kind: 'notification' as const, notification }))
    return inSection.length ? [{ kind: 'title' as const, section }, ...rows] : []
  })
}
