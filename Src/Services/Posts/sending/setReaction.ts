import type { Id } from '@/Core/types'
import { sendReaction } from './sendReaction'

interface Reaction {
  next: string | null
  current: string | null
}

/**
 * Sets or removes the reaction to a photo or comment. The server toggles: sending the current
 * reaction removes it, any other replaces it. `current` may be wrong after a lost response. If the
 * result is the opposite of `next`, a second call corrects it.
 */
export async function setReaction(path: string, { next, current }: Reaction, pageId?: Id | null) {
  const send = (type: string | null | undefined) => sendReaction(path, type || 'LIKE', pageId)
  const response = await send(next ?? current)
  const { liked, reactionType } = response
  const isDone = liked === undefined || liked === (next !== null)
  return isDone ? response : send(next ?? reactionType)
}
