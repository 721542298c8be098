import { idText } from '@/Core/ids'
import { API_ENDPOINTS } from '@/Core/Network'
import { isRecord } from '@/Core/records'
import type { Id, PageRecord } from '@/Core/types'
import { server } from '@/Services/server'
import { turnTo } from '@/Services/turnTo'

type Token = string | null | undefined

interface PageFollow {
  isFollowing?: boolean
  followers_count?: number
}

/** Turns the viewer's follow round, whichever way it stands; the answer says how it stands now. */
export const followPage = async (pageId: Id, token: Token) =>
  server.post<PageFollow>(API_ENDPOINTS.pages.follow(pageId), token, {}, { repeatable: true })

/** Follows a page, or ends it. */
export const setPageFollow = (pageId: Id, wanted: boolean, token: Token) =>
  turnTo(
    wanted,
    () => followPage(pageId, token),
    (reply) => reply.responseObject?.isFollowing,
  )

/** A page by number, `page_id` or user name; `ownerUserId` names its owner, however the server does. */
export async function fetchPage(pageId: Id, token?: Token) {
  const reply = await server.get<PageRecord>(API_ENDPOINTS.pages.byId(pageId), token)
  const page = reply.responseObject
  if (!isRecord(page)) return reply
  const owner = page.ownerUserId ?? page.owner?.user_id ?? page.ownerId
  return { ...reply, responseObject: { ...page, ownerUserId: idText(owner) } }
}
