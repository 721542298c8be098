import { idToString } from '@/Core/ids'
import { parseBoolean, recordOrEmpty } from '@/Core/parsers'
import type { Id } from '@/Core/types'
import type { ReactionResult } from '@/Services/Posts/reading/records'
import { server } from '@/Services/server'

/**
 * Sends a reaction. Only for posts is a retry harmless: for photos and comments the server toggles
 * the reaction, so use `setReaction` there. `pageId`: the page that the viewer acts as.
 */
export async function sendReaction(
  path: string,
  type: string | undefined,
  pageId?: Id | null,
): Promise<Partial<ReactionResult>> {
  const body = { type, pageId: idToString(pageId) }
  const response = recordOrEmpty(await server.post(path, body, { repeatable: true }))
  return { ...response, liked: parseBoolean(response.liked) }
}
