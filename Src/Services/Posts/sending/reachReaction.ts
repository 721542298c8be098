import type { Id } from '@/Core/types'
import { sendReaction } from './sendReaction'

interface Reaction {
  wanted: string | null
  held: string | null
}

/**
 * Gives a photo or a comment the wanted reaction, or none. The server flips: the kind that it holds
 * already ends the reaction, any other takes its place. Which one it holds is often a guess, since a
 * reply can get lost, so an answer to the contrary is followed by a second call.
 */
export async function reachReaction(path: string, { wanted, held }: Reaction, pageId?: Id | null) {
  const send = (type: string | null | undefined) => sendReaction(path, type || 'LIKE', pageId)
  const reply = await send(wanted ?? held)
  const { liked, reactionType } = reply
  const isDone = liked === undefined || liked === (wanted !== null)
  return isDone ? reply : send(wanted ?? reactionType)
}
