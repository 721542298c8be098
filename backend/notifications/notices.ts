import { Records } from '../frame/records'
import { roomOf } from '../frame/sockets'
import { pagesOf } from '../state/pages'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import { relationsOf } from '../state/relations'
import { defineData, type ServerState } from '../state/serverState'
import { noticeText } from './noticeText'
import { seedNotices } from './seedNotices'

export type Notice = {
  id: number
  type: string
  /** `id` of the person who gets it. */
  to: number
  is_read: boolean
  created_at: string
  /**
   * `id` of the person who caused it. `actingPage`: the page they acted as. `page`: the page that
   * the notification is about.
   */
  actor?: number
  actingPage?: number
  page?: number
  post?: { post_id: string; content: string }
  comment?: { content: string }
  post_id?: string
  story_id?: number
  friendship_id?: number
  page_role_id?: number
  /** Set if it is meant for one of the recipient's pages. */
  recipient_page_id?: number
  /** The chat of a new message. */
  chat?: string
}

export type NoticeFields = Pick<Notice, 'type'> & Partial<Notice>

export const noticesOf = defineData((state) => {
  const notices = new Records<Notice>('notification')
  for (const fields of seedNotices(state)) notices.add(createNotice(notices, fields))
  return notices
})

const createNotice = (notices: Records<Notice>, fields: NoticeFields & Pick<Notice, 'to'>) => ({
  is_read: false,
  created_at: new Date().toISOString(),
  ...(fields.post && { post_id: fields.post.post_id }),
  ...fields,
  id: notices.newId(),
})

/**
 * Adds a notification to a person's list, and sends a socket event and a push message with `data`.
 * Does nothing if the person is the `actor`, or if either of the two has blocked the other.
 */
export function notify(
  state: ServerState,
  to: Person,
  fields: NoticeFields,
  data: Record<string, string> = {},
): Notice | undefined {
  if (fields.actor === to.id || relationsOf(state).areBlocked(fields.actor, to.id)) return undefined
  const notices = noticesOf(state)
  const notice = notices.add(createNotice(notices, { ...fields, to: to.id }))
  const { id, type } = notice
  state.services.emit([roomOf.person(to.id)], 'new_notification', { type, id })

  const actor = findActor(state, notice)
  const subjectPage = pagesOf(state).pages.find(notice.page)
  const titleAndBody = noticeText(type, actor?.name, subjectPage?.name)
  const related = { post_id: notice.post_id, user_id: actor?.user_id, story_id: notice.story_id }
  const dataEntries = Object.entries(related).flatMap(([name, value]) =>
    value === undefined ? [] : [[name, String(value)]],
  )
  state.services.sendPush(state, to, {
    notification: titleAndBody,
    data: { type, ...titleAndBody, ...Object.fromEntries(dataEntries), ...data },
  })
  return notice
}

/** Who a notification is from. A page has its owner's `user_id`, to find the page's chats. */
function findActor(state: ServerState, { actor, actingPage }: Notice) {
  const page = pagesOf(state).pages.find(actingPage)
  const person = peopleOf(state).find(page?.owner ?? actor)
  const profile = page ?? person
  return person && profile && { user_id: person.user_id, name: profile.name, image: profile.image }
}

/** Marks the notifications of a chat's messages as read for these people. */
export function markNoticesRead(state: ServerState, chat: string, readers: number[]) {
  const matches = (notice: Notice) => notice.chat === chat && readers.includes(notice.to)
  for (const notice of noticesOf(state).where(matches)) notice.is_read = true
}

export function serializeNotice(state: ServerState, notice: Notice) {
  const {
    to: _to,
    actor: _actor,
    actingPage: _actingPage,
    chat: _chat,
    page: subjectPageId,
    friendship_id,
    page_role_id,
    ...rest
  } = notice
  const friendship = relationsOf(state).friendships.find(friendship_id)
  return {
    ...rest,
    actor: findActor(state, notice) ?? staffActor(notice),
    actor_page: subjectPageId && { name: pagesOf(state).pages.find(subjectPageId)?.name },
    // Only for open invitations: with this id the app offers to accept or decline.
    page_role_id: isOpenInvitation(state, page_role_id) ? page_role_id : undefined,
    friendship_id,
    friendship_status: friendship && (friendship.accepted ? 'ACCEPTED' : 'PENDING'),
  }
}

/** Decisions on badges and contests come from the staff, who have no profile to open. */
const staffActor = ({ type }: Notice) =>
  /^(VERIFICATION|CONTEST)_/.test(type) ? { name: 'The Tarnivel team' } : undefined

const isOpenInvitation = (state: ServerState, grant: number | undefined) =>
  pagesOf(state).grants.find(grant)?.status === 'PENDING'
