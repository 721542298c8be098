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
  written: Draft
  /** Other drafts, such as comments that failed to send while another was being written. */
  unsent: readonly Draft[]
}

/** Undelivered drafts, per post and actor. They survive closing the app. */
const kept = createDraftStore('comments')

const NOTHING: Draft = { text: '' }

const isDraft = (value: unknown): value is Draft =>
  isRecord(value) && typeof value.text === 'string'

const isWritten = ({ text, gif }: Draft): boolean => Boolean(text.trim() || gif)

/** The drafts of one actor under one post. */
export function draftsAt(place: string) {
  const [first = NOTHING, ...others] = [kept.read(place)].flat().filter(isDraft)
  let drafts: Drafts = { written: first, unsent: others }
  /** Comments in flight. Persisted too, in case the app or session ends before they arrive. */
  let underWay: readonly Draft[] = []
  const listeners = createListeners()

  function change(next: Partial<Drafts>) {
    drafts = { ...drafts, ...next }
    const all = [drafts.written, ...drafts.unsent, ...underWay].filter(isWritten)
    kept.keep(place, all.length > 0 && all)
    listeners.notify()
  }
  const end = (sent: Draft) => {
    underWay = underWay.filter((draft) => draft !== sent)
  }

  return {
    read: () => drafts,
    subscribe: listeners.add,
    write(fields: Partial<Draft>) {
      const hasLostAnswered = drafts.written.hasLostAnswered && !('replyTo' in fields)
      change({ written: { ...drafts.written, ...fields, hasLostAnswered, sentAt: undefined } })
    },
    /** Moves an unsent draft into the field. The text in the field becomes an unsent draft. */
    takeUp(draft: Draft) {
      const unsent = drafts.unsent.filter((other) => other !== draft)
      const { written } = drafts
      change({ written: draft, unsent: isWritten(written) ? [...unsent, written] : unsent })
    },
    /** Takes the draft out of the field, and keeps it as in flight. */
    send(): Draft {
      const { written } = drafts
      const sent = { ...written, text: written.text.trim(), sentAt: serverNow() }
      underWay = [...underWay, sent]
      change({ written: NOTHING })
      return sent
    },
    arrived(sent: Draft) {
      end(sent)
      change({})
    },
    /** Puts an undelivered draft back into the field, or into `unsent` if the field is in use. */
    comesBack(sent: Draft, isRefused: boolean) {
      end(sent)
      const draft = isRefused ? { ...sent, sentAt: undefined } : sent
      const isFree = !isWritten(drafts.written)
      change(isFree ? { written: draft } : { unsent: [...drafts.unsent, draft] })
    },
    /** A comment was deleted: detaches the drafts that reply to it or to one of its replies. */
    loseAnswered(id: string) {
      const lose = (draft: Draft): Draft => {
        const { replyTo } = draft
        const isFor = replyTo && [replyTo.key, replyTo.id, replyTo.parentId].includes(id)
        return isFor ? { ...draft, replyTo: undefined, hasLostAnswered: true } : draft
      }
      change({ written: lose(drafts.written), unsent: drafts.unsent.map(lose) })
    },
    areUnderWay: () => underWay.length > 0,
    /** Drops the drafts that have reached the server though their response was lost. */
    forget(hasArrived: (draft: Draft, sentAt: number) => boolean) {
      const isOpen = (draft: Draft) => !draft.sentAt || !hasArrived(draft, draft.sentAt)
      const unsent = drafts.unsent.filter(isOpen)
      const written = isOpen(drafts.written) ? drafts.written : NOTHING
      if (written !== drafts.written || unsent.length < drafts.unsent.length)
        change({ written, unsent })
    },
  }
}

export type CommentDrafts = ReturnType<typeof draftsAt>
