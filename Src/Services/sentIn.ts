import type { ApiResponse } from '@/Core/Network'

/** What a reply brings. Some calls answer with the list or the record itself. */
export const sentIn = (reply: ApiResponse): unknown => reply.responseObject ?? reply
