import { API_ENDPOINTS } from '@/Core/Network'
import { listOrEmpty, parseNumber, recordOrEmpty } from '@/Core/parsers'
import { server } from '@/Services/server'
import { type NotificationRecord, parseNotification } from './notification'

const { notifications } = API_ENDPOINTS

/** `receivedCount`: how many the server sent, with invalid ones, to tell whether more follow. */
export async function fetchNotifications({
  page,
  limit,
}: {
  page?: number
  limit?: number
}): Promise<{ rows: NotificationRecord[]; receivedCount: number }> {
  const records = listOrEmpty(await server.get(notifications.base, { page, limit }))
  return {
    rows: records.flatMap((record) => parseNotification(record) ?? []),
    receivedCount: records.length,
  }
}

export async function fetchUnreadCount(): Promise<number | undefined> {
  return parseNumber(recordOrEmpty(await server.get(notifications.unreadCount)).count)
}

export async function markNotificationRead(id: string): Promise<void> {
  await server.patch(notifications.read(id))
}

export async function markAllNotificationsRead(): Promise<void> {
  await server.patch(notifications.readAll)
}

export async function deleteNotification(id: string): Promise<void> {
  await server.delete(notifications.delete(id), undefined, { repeatable: true })
}
