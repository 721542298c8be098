import { API_ENDPOINTS, BASE_URL, FetchClient } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { accepted } from '@/Services/reply'
import { bearer } from '@/Services/request'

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
