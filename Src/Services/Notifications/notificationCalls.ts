import { API_ENDPOINTS } from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'
import { server } from '@/Services/server'
import { type AppNotification, notificationIn } from './notification'

const { notifications } = API_ENDPOINTS

export const PAGE_SIZE = 50

/** `received` counts what the server sent, with what cannot be used. */
export async function fetchNotifications(
  page = 1,
): Promise<{ rows: AppNotification[]; received: number }> {
  const reply = await server.get(notifications.base, currentToken(), { page, limit: PAGE_SIZE })
  const sent = Array.isArray(reply.responseObject) ? reply.responseObject : []
  return { rows: sent.flatMap((record) => notificationIn(record) ?? []), received: sent.length }
}

export async function fetchUnreadCount(): Promise<number | undefined> {
  const reply = await server.get<{ count?: unknown }>(notifications.unreadCount, currentToken())
  const count = Number(reply.responseObject?.count ?? Number.NaN)
  return Number.isFinite(count) ? count : undefined
}

export async function markNotificationRead(id: string): Promise<void> {
  await server.patch(notifications.read(id), currentToken())
}

export async function markAllNotificationsRead(): Promise<void> {
  await server.patch(notifications.readAll, currentToken())
}

export async function deleteNotification(id: string): Promise<void> {
  await server.delete(notifications.delete(id), currentToken())
}
