import { isRecord } from '@/Core/records'
import { unsentByPlace } from '@/Core/Storage/unsent'
import type { PostComment } from '@/Services/Comments/comment'

/** What a person writes. */
export interface Draft {
  text: string
  gif?: string
  /** The comment that it answers. */
  replyTo?: PostComment
}

/** By post: what was written and has not arrived, also after the sheet or the app was closed. */
const drafts = unsentByPlace('comments')

/** These are kept in case the app or the session ends before the server has them. */
const underWay = new WeakSet<object>()

export function draftOf(postKey: string): Draft | undefined {
  const draft = drafts.read(postKey)
  const isWritten = isRecord(draft) && typeof draft.text === 'string' && !underWay.has(draft)
  return isWritten ? (draft as unknown as Draft) : undefined
}

export function keepDraft(postKey: string, draft: Draft, isUnderWay = false): void {
  if (isUnderWay) underWay.add(draft)
  drafts.keep(postKey, (draft.text.trim() || draft.gif) && draft)
}

/** The server has it. Something else may have been written since. */
export function dropSent(postKey: string, draft: Draft): void {
  if (drafts.read(postKey) === draft) keepDraft(postKey, { text: '' })
}
