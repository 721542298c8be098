import { isSameDay } from '@/Presentation/Translations/dates'
import type { MessageContent, ThreadMessage } from '@/Services/Messages/records'

/** A message, and how its bubble joins those above and below. */
export interface ChatListMessage {
  message: ThreadMessage
  /** The first loaded message of its day: the date is shown above it. */
  startsDay: boolean
  /** The bubble above or below is by the same side and of the same day. */
  joinsAbove: boolean
  joinsBelow: boolean
}

// Rows are reused while nothing visible changes, so that they are not re-rendered.
const rowCache = new WeakMap<MessageContent, ChatListMessage>()

/**
 * Whether two copies of a message with the same content look alike. For the viewer's own messages,
 * assume not: the status icon may differ.
 */
const rendersSame = (a: ThreadMessage, b: ThreadMessage) =>
  a === b || (!a.isOwn && a.editedAt === b.editedAt)

/**
 * The rows of the newest `count` messages, the newest first. An unchanged row stays the same
 * object, so that it is not rendered again.
 */
export function buildThreadRows(
  messages: readonly ThreadMessage[],
  count: number,
): ChatListMessage[] {
  let joinsBelow = false
  return messages.slice(0, count).map((message, i) => {
    const above = messages[i + 1]
    const startsDay = !above || !isSameDay(new Date(message.createdAt), new Date(above.createdAt))
    const joinsAbove = !startsDay && above?.isOwn === message.isOwn
    const row = { message, startsDay, joinsAbove, joinsBelow }
    joinsBelow = joinsAbove
    const cached = rowCache.get(message.content)
    const isSame =
      cached !== undefined &&
      rendersSame(cached.message, message) &&
      cached.startsDay === startsDay &&
      cached.joinsAbove === joinsAbove &&
      cached.joinsBelow === row.joinsBelow
    if (isSame) return cached
    rowCache.set(message.content, row)
    return row
  })
}
