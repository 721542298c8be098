import { filled, flag, recordIn, shortName } from '@/Core/readers'
import { parseBackgroundPostText } from '@/Services/Posts/reading/postTemplate'
import { normalizeBackendTimestamp } from '@/Services/timestamps'

/** One thing that the person is told. Servers may send kinds that this version does not know. */
export interface NotificationRecord {
  id: string
  /** In capitals, such as "POST_LIKE". */
  kind: string
  isRead: boolean
  /** "" when the server gave no time. */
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
  /** "ACCEPTED", "DECLINED", anything else while the request waits; none when it is gone. */
  friendshipStatus?: string
  pageRoleId?: string
  /** What the person has answered to the invitation just now; the server does not say it. */
  invitationAnswer?: 'ACCEPTED' | 'DECLINED'
  /** The page that it is for; none when it is for the person. */
  recipientPageId?: string
}

/** What a notice is about, whether it was listed, came live or as a push message. */
export const kindOf = (notice: unknown): string =>
  (filled(recordIn(notice).type) ?? '').toUpperCase()

/** A record of the server's; nothing without an id, since it could be neither read nor deleted. */
export function notificationIn(raw: unknown): NotificationRecord | undefined {
  const record = recordIn(raw)
  const [actor, post] = [recordIn(record.actor), recordIn(record.post)]
  const id = filled(record.id)
  if (!id) return undefined
  return {
    id,
    kind: kindOf(record),
    isRead: flag(record.is_read) !== false,
    createdAt: normalizeBackendTimestamp(record.created_at),
    actorId: filled(actor.user_id),
    actorName: shortName(actor.name) || undefined,
    actorImage: filled(actor.image),
    pageName: shortName(recordIn(record.actor_page).name) || undefined,
    postText: filled(parseBackgroundPostText(post.content)),
    commentText: filled(recordIn(record.comment).content),
    postId: filled(record.post_id) ?? filled(post.post_id),
    storyId: filled(record.story_id),
    friendshipId: Number(record.friendship_id) || undefined,
    friendshipStatus: filled(record.friendship_status)?.toUpperCase(),
    pageRoleId: filled(record.page_role_id),
    recipientPageId: filled(record.recipient_page_id),
  }
}

/** What a person sees who acts as a page: what is for that page, and who invites them to one. */
export const isForPage = (
  { recipientPageId, pageRoleId }: NotificationRecord,
  pageId: string,
): boolean => recipientPageId === pageId || pageRoleId !== undefined

export const isAboutCampaign = ({ kind }: NotificationRecord): boolean =>
  kind.startsWith('AD_CAMPAIGN_')
