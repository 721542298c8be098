import { createDraftStore } from '@/Core/Storage/unsent'

/** Texts that were written but not sent, by conversation id. */
const drafts = createDraftStore('drafts')

export const draftOf = (conversationId: string): string => String(drafts.read(conversationId) ?? '')

export const keepDraft = (conversationId: string, text: string): void =>
  drafts.keep(conversationId, text)
