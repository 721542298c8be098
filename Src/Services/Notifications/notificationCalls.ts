import { API_ENDPOINTS } from '@/Core/Network'
import { server } from '@/Services/server'
import { type NotificationRecord, notificationIn } from './notification'

type Token = string | null | undefined

const { notifications } = API_ENDPOINTS

/** `received` counts what the server sent, with what cannot be used. */
export async function fetchNotifications(
  { page, limit }: { page?: number; limit?: number },
  token: Token,
): Promise<{ rows: NotificationRecord[]; received: number }> {
  const reply = await server.get(notifications.base, token, { page, limit })
  const sent = Array.isArray(reply.responseObject) ? reply.responseObject : []
  return { rows: sent.flatMap((record) => notificationIn(record) ?? []), received: sent.length }
}

export async function fetchUnreadCount(token: Token): Promise<number | undefined> {
  const reply = await server.get<{ count?: unknown }>(notifications.unreadCount, token)
  const count = Number(reply.responseObject?.count ?? Number.NaN)
  return Number.isFinite(count) ? count : undefined
}

export async function markNotificationRead(id: string, token: Token): Promise<void> {
  await server.patch(notifications.read(id), token)
}

export async function markAllNotificationsRead(token: Token): Promise<void> {
  await server.patch(notifications.readAll, token)
}

export async function deleteNotification(id: string, token: Token): Promise<void> {
  await server.delete(notifications.delete(id), token)
}
