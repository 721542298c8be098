import { nonEmptyText, parseBoolean, parseName, recordOrEmpty } from '@/Core/parsers'
import { parseBackgroundPostText } from '@/Services/Posts/reading/postTemplate'
import { normalizeBackendTimestamp } from '@/Services/timestamps'

/** A notification. The server may send kinds that this version of the app does not know. */
export interface NotificationRecord {
  id: string
  /** In capitals, such as "POST_LIKE". */
  kind: string
  isRead: boolean
  /** "" if the time is missing or invalid. */
  createdAt: string
  actorId?: string
  actorName?: string
  actorImage?: string
  pageName?: string
  postText?: string
  commentText?: string
  postId?: string
  storyId?: string
  friendshipId?: number
  /**
   * "ACCEPTED" or "DECLINED"; other values: still open; `undefined`: there is no friend request.
   */
  friendshipStatus?: string
  pageRoleId?: string
  /** The answer to a page's invitation, kept in the app only: the server does not return it. */
  invitationAnswer?: 'ACCEPTED' | 'DECLINED'
  /** The page that the notification is for; `undefined` if it is for the user. */
  recipientPageId?: string
}

/** The kind of a notification in capitals, whether from a list, a live event or a push message. */
export const notificationKind = (notification: unknown): string =>
  (nonEmptyText(recordOrEmpty(notification).type) ?? '').toUpperCase()

/** Parses a notification; `undefined` without an id: it could not be marked as read or deleted. */
export function parseNotification(raw: unknown): NotificationRecord | undefined {
  const record = recordOrEmpty(raw)
  const [actor, post] = [recordOrEmpty(record.actor), recordOrEmpty(record.post)]
  const id = nonEmptyText(record.id)
  if (!id) return undefined
  return {
    id,
    kind: notificationKind(record),
    isRead: parseBoolean(record.is_read) !== false,
    createdAt: normalizeBackendTimestamp(record.created_at),
    actorId: nonEmptyText(actor.user_id),
    actorName: parseName(actor.name) || undefined,
    actorImage: nonEmptyText(actor.image),
    pageName: parseName(recordOrEmpty(record.actor_page).name) || undefined,
    postText: nonEmptyText(parseBackgroundPostText(post.content)),
    commentText: nonEmptyText(recordOrEmpty(record.comment).content),
    postId: nonEmptyText(record.post_id) ?? nonEmptyText(post.post_id),
    storyId: nonEmptyText(record.story_id),
    friendshipId: Number(record.friendship_id) || undefined,
    friendshipStatus: nonEmptyText(record.friendship_status)?.toUpperCase(),
    pageRoleId: nonEmptyText(record.page_role_id),
    recipientPageId: nonEmptyText(record.recipient_page_id),
  }
}

/**
 * Whether to show a notification while acting as this page. Invitations to help run a page always
 * show.
 */
export const isForPage = (
  { recipientPageId, pageRoleId }: NotificationRecord,
  pageId: string,
): boolean => recipientPageId === pageId || pageRoleId !== undefined

export const isAboutCampaign = ({ kind }: NotificationRecord): boolean =>
  kind.startsWith('AD_CAMPAIGN_')
