import { API_ENDPOINTS, BASE_URL, FetchClient } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { accepted } from '@/Services/reply'
import { bearer } from '@/Services/request'

const reporter =
  (type: 'POST' | 'COMMENT' | 'USER') =>
  async (
    targetId: Id,
    reason: string,
    description: string | null | undefined,
    token?: string | null,
  ) =>
    accepted(
      await FetchClient.post(
        BASE_URL + API_ENDPOINTS.reports.base,
        { targetId: String(targetId), type, reason, description: description ?? '' },
        bearer(token),
      ),
    )

export const reportPost = reporter('POST')
export const reportComment = reporter('COMMENT')
export const reportUser = reporter('USER')
