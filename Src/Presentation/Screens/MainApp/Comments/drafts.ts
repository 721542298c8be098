import { serverNow } from '@/Core/Network'
import { isRecord } from '@/Core/records'
import { createDraftStore } from '@/Core/Storage/unsent'
import { createListeners } from '@/Platform/listeners'
import type { PostComment } from '@/Services/Comments/comment'

/** A comment or reply that is being written or sent. */
export interface Draft {
  text: string
  gif?: string
  replyTo?: PostComment
  /** The comment it replied to was deleted, so it will be posted as a top-level comment. */
  hasLostAnswered?: boolean
  /** When it was sent, while the outcome is unknown: the server may already have it. */
  sentAt?: number
}

interface Drafts {
  /** The draft in the input field. */
  inField: Draft
  /** Other drafts, such as comments that failed to send while another was being written. */
  unsent: readonly Draft[]
}

/** Undelivered drafts, per post and actor. They survive closing the app. */
const draftStore = createDraftStore('comments')

const EMPTY_DRAFT: Draft = { text: '' }

const isDraft = (value: unknown): value is Draft =>
  isRecord(value) && typeof value.text === 'string'

const hasContent = ({ text, gif }: Draft): boolean => Boolean(text.trim() || gif)

/** The drafts of one actor under one post. */
export function createCommentDrafts(key: string) {
  const [first = EMPTY_DRAFT, ...others] = [draftStore.read(key)].flat().filter(isDraft)
  let drafts: Drafts = { inField: first, unsent: others }
  /** Comments in flight. Persisted too, in case the app or session ends before they arrive. */
  let inFlight: readonly Draft[] = []
  const listeners = createListeners()

  function update(next: Partial<Drafts>) {
    drafts = { ...drafts, ...next }
    const all = [drafts.inField, ...drafts.unsent, ...inFlight].filter(hasContent)
    draftStore.keep(key, all.length > 0 && all)
    listeners.notify()
  }
  const removeInFlight = (sent: Draft) => {
    inFlight = inFlight.filter((draft) => draft !== sent)
  }

  return {
    read: () => drafts,
    subscribe: listeners.add,
    write(fields: Partial<Draft>) {
      const hasLostAnswered = drafts.inField.hasLostAnswered && !('replyTo' in fields)
      update({ inField: { ...drafts.inField, ...fields, hasLostAnswered, sentAt: undefined } })
    },
    /** Moves an unsent draft into the field. The text in the field becomes an unsent draft. */
    resume(draft: Draft) {
      const unsent = drafts.unsent.filter((item) => item !== draft)
      const { inField: current } = drafts
      update({ inField: draft, unsent: hasContent(current) ? [...unsent, current] : unsent })
    },
    /** Takes the draft out of the field, and keeps it as in flight. */
    startSending(): Draft {
      const { inField: current } = drafts
      const sent = { ...current, text: current.text.trim(), sentAt: serverNow() }
      inFlight = [...inFlight, sent]
      update({ inField: EMPTY_DRAFT })
      return sent
    },
    confirmSent(sent: Draft) {
      removeInFlight(sent)
      update({})
    },
    /** Puts an undelivered draft back into the field, or into `unsent` if the field is in use. */
    restore(sent: Draft, isRefused: boolean) {
      removeInFlight(sent)
      const draft = isRefused ? { ...sent, sentAt: undefined } : sent
      const isFieldEmpty = !hasContent(drafts.inField)
      update(isFieldEmpty ? { inField: draft } : { unsent: [...drafts.unsent, draft] })
    },
    /** A comment was deleted: detaches the drafts that reply to it or to one of its replies. */
    detachReplies(id: string) {
      const detach = (draft: Draft): Draft => {
        const { replyTo } = draft
        const isToDeleted = replyTo && [replyTo.key, replyTo.id, replyTo.parentId].includes(id)
        return isToDeleted ? { ...draft, replyTo: undefined, hasLostAnswered: true } : draft
      }
      update({ inField: detach(drafts.inField), unsent: drafts.unsent.map(detach) })
    },
    hasInFlight: () => inFlight.length > 0,
    /** Drops the drafts that have reached the server though their response was lost. */
    dropArrived(hasArrived: (draft: Draft, sentAt: number) => boolean) {
      const isUndelivered = (draft: Draft) => !draft.sentAt || !hasArrived(draft, draft.sentAt)
      const unsent = drafts.unsent.filter(isUndelivered)
      const current = isUndelivered(drafts.inField) ? drafts.inField : EMPTY_DRAFT
      if (current !== drafts.inField || unsent.length < drafts.unsent.length)
        update({ inField: current, unsent })
    },
  }
}

export type CommentDrafts = ReturnType<typeof createCommentDrafts>
