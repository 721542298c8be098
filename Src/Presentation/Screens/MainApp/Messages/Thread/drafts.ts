import { onSignOut } from '@/Core/Session/sessionTasks'
import { keepUnsent, readUnsent } from '@/Core/Storage/unsent'
import { messageStore } from '@/Services/Messages/messageStore'

/** What was written but not sent, by conversation. */
let drafts: Record<string, unknown> | undefined
onSignOut('clear', () => {
  drafts = undefined
})

export function draftOf(conversationId: string): string {
  drafts ??= readUnsent('drafts', messageStore().me)
  return String(drafts[conversationId] ?? '')
}

export function keepDraft(conversationId: string, text: string): void {
  const { [conversationId]: _former, ...others } = drafts ?? {}
  drafts = text ? { ...others, [conversationId]: text } : others
  keepUnsent('drafts', messageStore().me, drafts)
}
