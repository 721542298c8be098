import { createDraftStore } from '@/Core/Storage/unsent'

/** What was written but not sent, by conversation. */
const drafts = createDraftStore('drafts')

export const draftOf = (conversationId: string): string => String(drafts.read(conversationId) ?? '')

export const keepDraft = (conversationId: string, text: string): void =>
  drafts.keep(conversationId, text)
