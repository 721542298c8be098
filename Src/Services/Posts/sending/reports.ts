import { API_ENDPOINTS } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { dedupeInFlight } from '@/Services/dedupeInFlight'
import { server } from '@/Services/server'

const reporter = (type: 'POST' | 'COMMENT' | 'USER') =>
  dedupeInFlight(async (targetId: Id, reason: string, description: string | null | undefined) =>
    server.post(API_ENDPOINTS.reports.base, {
      targetId: String(targetId),
      type,
      reason,
      description: description ?? '',
    }),
  )

export const reportPost = reporter('POST')
export const reportComment = reporter('COMMENT')
export const reportUser = reporter('USER')
