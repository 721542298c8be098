import type { Conversation } from '@/Services/Messages/records'

const locked = <Hint>(hint: Hint) => ({ isLocked: true, hint })
const open = <Hint>(hint: Hint) => ({ isLocked: false, hint })

/** Whether this side may write now, and what the empty field says. */
export function composerState(conversation: Conversation | undefined, hasMessages: boolean) {
  // What is written into no conversation would go nowhere.
  if (!conversation) return locked('write' as const)
  const { status, requestDirection } = conversation
  if (status === 'blocked') return locked('unblockToChat' as const)
  if (status !== 'requested') return open('write' as const)
  if (requestDirection === 'incoming') return locked('acceptToChat' as const)
  return hasMessages ? locked('waitingForAcceptance' as const) : open('writeRequest' as const)
}
