import { idText } from '@/Core/ids'
import { API_ENDPOINTS } from '@/Core/Network'
import type { Id, PageRecord } from '@/Core/types'
import { server } from '@/Services/server'
import { turnTo } from '@/Services/turnTo'

interface PageFollow {
  isFollowing?: boolean
  followers_count?: number
}

/** Follows a page, or ends it. */
export const followPage = (pageId: Id, wanted: boolean, token?: string | null) =>
  turnTo(
    wanted,
    () =>
      server.post<PageFollow>(API_ENDPOINTS.pages.follow(pageId), token, {}, { repeatable: true }),
    (reply) => reply.responseObject?.isFollowing,
  )

/** The record of a page; `ownerUserId` names its owner, however the server does. */
export async function fetchPage(pageId: Id, token?: string | null) {
  const reply = await server.get<PageRecord>(API_ENDPOINTS.pages.byId(pageId), token)
  const page = reply.responseObject
  const owner = page?.ownerUserId ?? page?.owner?.user_id ?? page?.ownerId
  return page ? { ...reply, responseObject: { ...page, ownerUserId: idText(owner) } } : reply
}
