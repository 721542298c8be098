/*
 * Defines what a ticket is and keeps the tickets of each server state, starting with the samples.
 * Replies and staff edits share addNote, which changes the stored ticket in place.
 */
import { Records } from '../frame/records'
import type { ServerState } from '../state/serverState'
import { defineData } from '../state/serverState'
import { seedTickets } from './seedTickets'

/**
 * `as const` keeps the literal values, so this list serves both as the type of `tag` and as the
 * choices checked in a request.
 */
export const topics = ['DELETE_ACCOUNT', 'BUG_REPORT', 'BILLING', 'CONTENT', 'OTHER'] as const
export const statuses = ['PENDING', 'IN_PROGRESS', 'RESOLVED', 'CLOSED'] as const

type Note = { id: number; message: string; isStaff: boolean; createdAt: string }

export type Ticket = {
  id: number
  /** `id` of the person who opened it. */
  owner: number
  tag: (typeof topics)[number]
  description: string
  status: (typeof statuses)[number]
  mediaUrls: string[]
  videoUrl: string | null
  createdAt: string
  updatedAt: string
  notes: Note[]
}

export const ticketsOf = defineData((state) => {
  const tickets = new Records<Ticket>('ticket')
  for (const ticket of seedTickets(state)) tickets.add(ticket)
  return tickets
})

export const isOpen = ({ status }: Ticket) => status === 'PENDING' || status === 'IN_PROGRESS'

export function addNote(state: ServerState, ticket: Ticket, message: string, isStaff: boolean) {
  // Note ids are unique across all tickets: after the six sample notes the next is 7. The 0 makes
  // the first id 1 when there are no notes.
  const ids = ticketsOf(state)
    .all()
    .flatMap(({ notes }) => notes.map(({ id }) => id))
  const createdAt = new Date().toISOString()
  ticket.notes.push({ id: Math.max(0, ...ids) + 1, message, isStaff, createdAt })
  ticket.updatedAt = createdAt
}
