import { useSyncExternalStore } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { createDraftStore } from '@/Core/Storage/unsent'
import type { Id } from '@/Core/types'
import type { FilePart } from '@/Platform/files/files.types'
import { createListeners } from '@/Platform/listeners'
import { isSameText } from '@/Services/idempotentCreate'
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

export const attachmentsOf = ({ photos, video }: TicketDraft): TicketAttachment[] =>
  video ? [...photos, video] : photos

/** The occasion of a form that was opened without a topic. */
export const GENERAL_TOPIC = 'GENERAL'

/** Whether a draft is worth keeping. A chosen topic alone is not. */
export const hasTicketContent = (draft: TicketDraft): boolean =>
  Boolean(draft.description.trim() || attachmentsOf(draft).length || draft.former)

export const readTicketDraft = (topic: string): TicketDraft | undefined =>
  ticketDrafts.read(topic) as TicketDraft | undefined

export const storeTicketDraft = (topic: string, draft?: TicketDraft): void =>
  ticketDrafts.keep(topic, draft)

const noteKey = (ticketId: Id) => `note ${ticketId}`

export const readUnsentNote = (ticketId: Id): string =>
  String(ticketDrafts.read(noteKey(ticketId)) ?? '')

export const storeUnsentNote = (ticketId: Id, text: string): void =>
  ticketDrafts.keep(noteKey(ticketId), text)

export const useUnsentNote = (ticketId: Id): string =>
  useSyncExternalStore(ticketDrafts.subscribe, () => readUnsentNote(ticketId))

/**
 * Per occasion: the upload progress in per cent. Kept here, as the form may be closed meanwhile.
 */
const uploadPercents = new Map<string, number>()
const listeners = createListeners()
onSignOut('clear', () => uploadPercents.clear())

export function setUploadPercent(topic: string, percent?: number): void {
  if (uploadPercents.get(topic) === percent) return
  if (percent === undefined) uploadPercents.delete(topic)
  else uploadPercents.set(topic, percent)
  listeners.notify()
}

export const useUploadPercent = (topic: string): number | undefined =>
  useSyncExternalStore(listeners.add, () => uploadPercents.get(topic))

/**
 * Moves unsent notes of closed tickets into the draft of a new ticket, below any text already
 * there. A note that did reach its ticket is only deleted. Returns whether any was moved.
 */
export function moveNotesToDraft(closedTickets: readonly SupportTicket[]): boolean {
  let hasMoved = false
  for (const { id, tag, notes } of closedTickets) {
    const text = readUnsentNote(id).trim()
    // Add nothing while the draft is being sent: the note could be deleted with the draft.
    if (!text || uploadPercents.has(GENERAL_TOPIC)) continue
    const lastOwnNote = notes.filter(({ isStaff }) => !isStaff).at(-1)
    if (!lastOwnNote || !isSameText(lastOwnNote.message, text)) {
      const draft = readTicketDraft(GENERAL_TOPIC)
      const description = [draft?.description.trimEnd(), text].filter(Boolean).join('\n\n')
      storeTicketDraft(GENERAL_TOPIC, { tag, photos: [], ...draft, description })
      hasMoved = true
    }
    storeUnsentNote(id, '')
  }
  return hasMoved
}
