import { serverNow } from '@/Core/Network'
import { isRecord } from '@/Core/records'
import { createDraftStore } from '@/Core/Storage/unsent'
import { createListeners } from '@/Platform/listeners'
import type { PostComment } from '@/Services/Comments/comment'

/** What a person writes. */
export interface Draft {
  text: string
  gif?: string
  /** The comment that it answers. */
  replyTo?: PostComment
  /** It was for a comment that is gone, and becomes one of its own. */
  hasLostAnswered?: boolean
  /** When it went out, until there is a clear answer: the server may have it all the same. */
  sentAt?: number
}

interface Drafts {
  /** What stands in the field. */
  written: Draft
  /** What came back while something else was being written. */
  unsent: readonly Draft[]
}

/** By post and by who writes: what has not arrived, also after the sheet or the app was closed. */
const kept = createDraftStore('comments')

const NOTHING: Draft = { text: '' }

const isDraft = (value: unknown): value is Draft =>
  isRecord(value) && typeof value.text === 'string'

const isWritten = ({ text, gif }: Draft): boolean => Boolean(text.trim() || gif)

/** What one side writes under one post. */
export function draftsAt(place: string) {
  const [first = NOTHING, ...others] = [kept.read(place)].flat().filter(isDraft)
  let drafts: Drafts = { written: first, unsent: others }
  /** Kept as well, in case the app or the session ends before the server has them. */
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
    /** Puts one that came back into the field, in the place of what stands there. */
    takeUp(draft: Draft) {
      const unsent = drafts.unsent.filter((other) => other !== draft)
      const { written } = drafts
      change({ written: draft, unsent: isWritten(written) ? [...unsent, written] : unsent })
    },
    /** Empties the field for what is sent now. */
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
    /** It goes back into the field, unless something else has been written there meanwhile. */
    comesBack(sent: Draft, isRefused: boolean) {
      end(sent)
      const draft = isRefused ? { ...sent, sentAt: undefined } : sent
      const isFree = !isWritten(drafts.written)
      change(isFree ? { written: draft } : { unsent: [...drafts.unsent, draft] })
    },
    /** The comment of this id is gone, with all that answered it. */
    loseAnswered(id: string) {
      const lose = (draft: Draft): Draft => {
        const { replyTo } = draft
        const isFor = replyTo && [replyTo.key, replyTo.id, replyTo.parentId].includes(id)
        return isFor ? { ...draft, replyTo: undefined, hasLostAnswered: true } : draft
      }
      change({ written: lose(drafts.written), unsent: drafts.unsent.map(lose) })
    },
    areUnderWay: () => underWay.length > 0,
    /** Of those that may have arrived, forgets the ones that have. */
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
