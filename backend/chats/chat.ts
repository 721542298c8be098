/** Who takes part on one side: a person, or a page and all who may write for it. */
export type Party = {
  /** By number; for a page its owner. */
  person: number
  page?: number
}

export type Side = 'a' | 'b'

export const otherSide = (side: Side): Side => (side === 'a' ? 'b' : 'a')

export type Chat = {
  /** Digits or 24 hexadecimal characters: each kind is known to one of the two interfaces. */
  id: string
  a: Party
  b: Party
  /** Side "a" has asked; until the other one accepts, it may send a single message. */
  accepted: boolean
  /** The sides that have blocked this chat alone; for blocked people see `isBlockedBy`. */
  blockedBy: Set<Side>
  /** The number of the last message that each side has read. */
  read: Record<Side, number>
  delivered: Record<Side, number>
}

export type Message = {
  /** Of the same kind as the id of its chat. */
  id: string
  /** Counts the messages of all chats. */
  number: number
  chat: string
  side: Side
  /** The person who wrote it, by number. */
  sender: number
  content: string
  created_at: string
  edited_at?: string
  deleted_at?: string
}
