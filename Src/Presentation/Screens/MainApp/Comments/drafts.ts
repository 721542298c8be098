import { isRecord } from '@/Core/records'
import { ownId } from '@/Core/Session/ownId'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { keepUnsent, readUnsent } from '@/Core/Storage/unsent'
import type { PostComment } from '@/Services/Comments/comment'

/** What a person writes. */
export interface Draft {
  text: string
  gif?: string
  /** The comment that it answers. */
  replyTo?: PostComment
}

/** By post: what was written and has not arrived, also after the sheet or the app was closed. */
let drafts: Record<string, unknown> | undefined
onSignOut('clear', () => {
  drafts = undefined
})

/** These are kept in case the app or the session ends before the server has them. */
const underWay = new WeakSet<object>()

function all(): Record<string, unknown> {
  drafts ??= readUnsent('comments', ownId())
  return drafts
}

export function draftOf(postKey: string): Draft | undefined {
  const draft = all()[postKey]
  const isWritten = isRecord(draft) && typeof draft.text === 'string' && !underWay.has(draft)
  return isWritten ? (draft as unknown as Draft) : undefined
}

export function keepDraft(postKey: string, draft: Draft, isUnderWay = false): void {
  const { [postKey]: _former, ...others } = all()
  if (isUnderWay) underWay.add(draft)
  drafts = draft.text.trim() || draft.gif ? { ...others, [postKey]: draft } : others
  keepUnsent('comments', ownId(), drafts)
}

/** The server has it. Something else may have been written since. */
export function dropSent(postKey: string, draft: Draft): void {
  if (all()[postKey] === draft) keepDraft(postKey, { text: '' })
}
