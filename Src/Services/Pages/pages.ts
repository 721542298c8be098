import { API_ENDPOINTS, BASE_URL, FetchClient } from '@/Core/Network'
import type { Id, PageRecord } from '@/Core/types'
import { accepted } from '@/Services/reply'
import { bearer, idText } from '@/Services/request'

interface PageFollow {
  isFollowing?: boolean
  followers_count?: number
}

/** Follows a page, or ends it: every call turns it round. */
export const followPage = async (pageId: Id, token?: string | null) =>
  accepted(
    await FetchClient.post<PageFollow>(
      BASE_URL + API_ENDPOINTS.pages.follow(pageId),
      {},
      bearer(token),
      { once: true },
    ),
  )

/** The record of a page; `ownerUserId` names its owner, however the server does. */
export async function fetchPage(pageId: Id, token?: string | null) {
  const reply = accepted(
    await FetchClient.get<PageRecord>(BASE_URL + API_ENDPOINTS.pages.byId(pageId), bearer(token)),
  )
  const page = reply.responseObject
  const owner = page?.ownerUserId ?? page?.owner?.user_id ?? page?.ownerId
  return page ? { ...reply, responseObject: { ...page, ownerUserId: idText(owner) } } : reply
}
