/** Who takes part on one side: a person, or a page and all who may write for it. */
export type Party = {
  /** `id` of the person, or of the page's owner. */
  person: number
  page?: number
}

/** Side "a" opened the chat. */
export type Side = 'a' | 'b'

export const otherSide = (side: Side): Side => (side === 'a' ? 'b' : 'a')

export type Chat = {
  /** Digits for a chat that is served under /api/v1, 24 hexadecimal characters for /api/v2. */
  id: string
  a: Party
  b: Party
  /** Whether side "b" has accepted the message request. Friends can chat without that. */
  accepted: boolean
  /** Sides that have blocked this chat. `isBlockedBy` also checks whether the person is blocked. */
  blockedBy: Set<Side>
  /** The number of the last message that each side has read. */
  lastReadNumber: Record<Side, number>
  lastDeliveredNumber: Record<Side, number>
}

export type Message = {
  /** In the same format as the id of its chat. */
  id: string
  /** Increases with every new message, across all chats. */
  number: number
  chat: string
  side: Side
  /** `id` of the person who wrote it. */
  sender: number
  content: string
  created_at: string
  edited_at?: string
  deleted_at?: string
}
