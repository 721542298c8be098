import { onSignOut } from '@/Core/Session/sessionTasks'

/** What was written but not sent, until the app is closed. */
const drafts = new Map<string, string>()
onSignOut('clear', () => drafts.clear())

export const draftOf = (conversationId: string): string => drafts.get(conversationId) ?? ''

export function keepDraft(conversationId: string, text: string): void {
  if (text) drafts.set(conversationId, text)
  else drafts.delete(conversationId)
}
