import { idText } from '@/Core/ids'
import { flag, recordIn } from '@/Core/readers'
import type { Id } from '@/Core/types'
import type { ReactionResult } from '@/Services/Posts/reading/records'
import { server } from '@/Services/server'

/**
 * Posts, photos and comments take a reaction alike. A second time does no harm: the callers look at
 * what the server holds in the end. `pageId`: the page that the viewer acts as.
 */
export async function sendReaction(
  path: string,
  type: string | undefined,
  pageId?: Id | null,
): Promise<Partial<ReactionResult>> {
  const body = { type, pageId: idText(pageId) }
  const answer = recordIn(await server.post(path, body, { repeatable: true }))
  return { ...answer, liked: flag(answer.liked) }
}
