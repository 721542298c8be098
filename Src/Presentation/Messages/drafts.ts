import { useSyncExternalStore } from 'react'
import { createDraftStore } from '@/Core/Storage/unsent'

/** Texts that were written but not sent, by conversation id. */
const drafts = createDraftStore('drafts')

export const draftOf = (conversationId: string): string => String(drafts.read(conversationId) ?? '')

/** The draft of a conversation, which can be open on several screens at once. */
export const useDraft = (conversationId: string): string =>
  useSyncExternalStore(drafts.subscribe, () => draftOf(conversationId))

export const saveDraft = (conversationId: string, text: string): void =>
  drafts.keep(conversationId, text)
