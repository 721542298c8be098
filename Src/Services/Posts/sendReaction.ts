import { idText } from '@/Core/ids'
import type { Id } from '@/Core/types'
import { server } from '@/Services/server'
import type { ReactionResult } from './records'

/**
 * Posts, photos and comments take a reaction alike. A second time does no harm: the callers look at
 * what the server holds in the end. `pageId`: the page that the viewer acts as.
 */
export const sendReaction = async (
  path: string,
  type: string | undefined,
  token?: string | null,
  pageId?: Id | null,
) =>
  server.post<ReactionResult>(path, token, { type, pageId: idText(pageId) }, { repeatable: true })
