import { isSameDay } from '@/Presentation/Translations/dates'
import type { ThreadMessage } from '@/Services/Messages/records'

/** A message with what its neighbours say about its bubble. */
export interface ThreadRow {
  message: ThreadMessage
  /** The first of its day: the day stands above it. */
  startsDay: boolean
  /** The bubble above or below is by the same side and of the same day. */
  joinsAbove: boolean
  joinsBelow: boolean
}

// A row stays the same record while nothing about it changes, so that it is not drawn again.
const known = new WeakMap<ThreadMessage, ThreadRow>()

/** The rows of a thread, the newest first. */
export function threadRows(messages: readonly ThreadMessage[]): ThreadRow[] {
  const days = messages.map(({ createdAt }) => new Date(createdAt))
  const joins = (at: number): boolean => {
    const [below, above] = [messages[at], messages[at + 1]]
    const [day, dayAbove] = [days[at], days[at + 1]]
    return Boolean(
      below && above && day && dayAbove && below.isOwn === above.isOwn && isSameDay(day, dayAbove),
    )
  }
  return messages.map((message, at) => {
    const [day, dayAbove] = [days[at], days[at + 1]]
    const row = {
      message,
      startsDay: !day || !dayAbove || !isSameDay(day, dayAbove),
      joinsAbove: joins(at),
      joinsBelow: at > 0 && joins(at - 1),
    }
    const former = known.get(message)
    const isSame =
      former?.startsDay === row.startsDay &&
      former.joinsAbove === row.joinsAbove &&
      former.joinsBelow === row.joinsBelow
    if (former && isSame) return former
    known.set(message, row)
    return row
  })
}
