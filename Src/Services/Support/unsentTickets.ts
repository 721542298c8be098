import { useSyncExternalStore } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { createDraftStore } from '@/Core/Storage/unsent'
import type { Id } from '@/Core/types'
import type { FilePart } from '@/Platform/files/files.types'
import { createListeners } from '@/Platform/listeners'
import { sameText } from '@/Services/idempotentCreate'
import type { SupportTicket } from './tickets'

export interface TicketAttachment extends FilePart {
  /** The length of a video in seconds. */
  duration?: number
}

export interface TicketDraft {
  tag: string
  description: string
  photos: TicketAttachment[]
  video?: TicketAttachment
  /** The ids of the tickets that existed before the first try, kept until its outcome is known. */
  former?: Id[]
}

/**
 * Drafts for the support team: one note per ticket, and one new ticket per occasion. The occasion
 * is the topic that another screen gave the form: a draft about a bug must not appear in a request
 * to delete the account.
 */
export const ticketDrafts = createDraftStore('support')

export const filesOf = ({ photos, video }: TicketDraft): TicketAttachment[] =>
  video ? [...photos, video] : photos

/** The occasion of a form that was opened without a topic. */
export const GENERAL = 'GENERAL'

/** Whether a draft is worth keeping. A chosen topic alone is not. */
export const isTicketBegun = (draft: TicketDraft): boolean =>
  Boolean(draft.description.trim() || filesOf(draft).length || draft.former)

export const readTicketDraft = (occasion: string): TicketDraft | undefined =>
  ticketDrafts.read(occasion) as TicketDraft | undefined

export const keepTicketDraft = (occasion: string, draft?: TicketDraft): void =>
  ticketDrafts.keep(occasion, draft)

const noteAt = (ticket: Id) => `note ${ticket}`

export const readTicketNote = (ticket: Id): string =>
  String(ticketDrafts.read(noteAt(ticket)) ?? '')

export const keepTicketNote = (ticket: Id, text: string): void =>
  ticketDrafts.keep(noteAt(ticket), text)

export const useTicketNote = (ticket: Id): string =>
  useSyncExternalStore(ticketDrafts.subscribe, () => readTicketNote(ticket))

/**
 * Per occasion: the upload progress in per cent. Kept here, as the form may be closed meanwhile.
 */
const sending = new Map<string, number>()
const listeners = createListeners()
onSignOut('clear', () => sending.clear())

export function markSending(occasion: string, percent?: number): void {
  if (sending.get(occasion) === percent) return
  if (percent === undefined) sending.delete(occasion)
  else sending.set(occasion, percent)
  listeners.notify()
}

export const usePercentSent = (occasion: string): number | undefined =>
  useSyncExternalStore(listeners.add, () => sending.get(occasion))

/**
 * Moves unsent notes of closed tickets into the draft of a new ticket, below any text already
 * there. Returns whether any was moved.
 */
export function passOnNotes(closed: readonly SupportTicket[]): boolean {
  let isAny = false
  for (const { id, tag, notes } of closed) {
    const text = readTicketNote(id).trim()
    // Add nothing while the draft is being sent: the note could be deleted with the draft.
    if (!text || sending.has(GENERAL)) continue
    const last = notes.filter(({ isStaff }) => !isStaff).at(-1)
    if (!last || !sameText(last.message, text)) {
      const draft = readTicketDraft(GENERAL)
      const description = [draft?.description.trimEnd(), text].filter(Boolean).join('\n\n')
      keepTicketDraft(GENERAL, { tag, photos: [], ...draft, description })
      isAny = true
    }
    keepTicketNote(id, '')
  }
  return isAny
}
