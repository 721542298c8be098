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
const known = new WeakMap<MessageContent, ChatListMessage>()

/**
 * Whether two copies of a message with the same content look alike. For the viewer's own messages,
 * assume not: the status icon may differ.
 */
const looksAlike = (one: ThreadMessage, other: ThreadMessage) =>
  one === other || (!one.isOwn && one.editedAt === other.editedAt)

/** The rows of the newest `count` messages, the newest first. */
export function threadRows(messages: readonly ThreadMessage[], count: number): ChatListMessage[] {
  let joinsBelow = false
  return messages.slice(0, count).map((message, at) => {
    const above = messages[at + 1]
    const startsDay = !above || !isSameDay(new Date(message.createdAt), new Date(above.createdAt))
    const joinsAbove = !startsDay && above?.isOwn === message.isOwn
    const row = { message, startsDay, joinsAbove, joinsBelow }
    joinsBelow = joinsAbove
    const former = known.get(message.content)
    const isSame =
      former !== undefined &&
      looksAlike(former.message, message) &&
      former.startsDay === startsDay &&
      former.joinsAbove === joinsAbove &&
      former.joinsBelow === row.joinsBelow
    if (isSame) return former
    known.set(message.content, row)
    return row
  })
}
