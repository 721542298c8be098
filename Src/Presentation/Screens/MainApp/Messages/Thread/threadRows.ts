import { isSameDay } from '@/Presentation/Translations/dates'
import type { MessageContent, ThreadMessage } from '@/Services/Messages/records'

/** A message with what its neighbours say about its bubble. */
export interface ChatListMessage {
  message: ThreadMessage
  /** The first of its day: the day stands above it. */
  startsDay: boolean
  /** The bubble above or below is by the same side and of the same day. */
  joinsAbove: boolean
  joinsBelow: boolean
}

// A row stays the same record while nothing that it shows changes, so that it is not drawn again.
const known = new WeakMap<MessageContent, ChatListMessage>()

/** For two states of one message. That this side has read it shows nowhere. */
const looksAlike = (one: ThreadMessage, other: ThreadMessage) =>
  one === other || (!one.isOwn && one.editedAt === other.editedAt)

/** The first rows of a thread, the newest first. */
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
