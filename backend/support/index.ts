/*
 * Lets people open support tickets, list their own and add notes, and lets staff edit any ticket.
 * Handlers check the input first and throw an HttpError before anything is stored. Notes from both
 * sides go through addNote, which also moves `updatedAt`, and tickets leave through
 * serializeTicket.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import type { SentFile } from '../frame/forms'
import { HttpError } from '../frame/httpError'
import { addNote, isOpen, statuses, type Ticket, ticketsOf, topics } from './tickets'

const maxPhotos = 5

/**
 * Drops only the internal owner id. A field added to Ticket is therefore sent to the client unless
 * it is taken out here as well.
 */
const serializeTicket = ({ owner: _owner, ...ticket }: Ticket) => ticket

function listTickets(call: Call) {
  const status = call.choice('status', statuses)
  const ownTickets = ticketsOf(call.state).where(({ owner }) => owner === call.me.id)
  // "PENDING" lists all open tickets, "RESOLVED" all closed ones.
  const matching = ownTickets.filter((ticket) => {
    // A ticket in progress is found under both "PENDING" and "IN_PROGRESS"; without a status every
    // own ticket matches.
    if (status === 'PENDING') return isOpen(ticket)
    if (status === 'RESOLVED') return !isOpen(ticket)
    return !status || ticket.status === status
  })
  return matching
    .sort((a, b) => b.createdAt.localeCompare(a.createdAt) || b.id - a.id)
    .map(serializeTicket)
}

/**
 * True for an empty list, so a ticket without files passes.
 */
const areFilesOfKind = (kind: 'image' | 'video', files: SentFile[]) =>
  files.every(({ mimeType }) => mimeType.startsWith(`${kind}/`))

function createTicket(call: Call) {
  const { state, me } = call
  const tag = call.choice('tag', topics)
  if (!tag) throw new HttpError(400, 'Please choose a topic.')
  const description = call.text('description')?.trim()
  if (!description) throw new HttpError(400, 'Please describe your issue.')
  // The files are checked before saveFiles is called below, so a refused ticket does not leave
  // saved files behind.
  if (call.files('photos').length > maxPhotos)
    throw new HttpError(400, `Please send no more than ${maxPhotos} photos.`)
  if (
    !areFilesOfKind('image', call.files('photos')) ||
    !areFilesOfKind('video', call.files('video'))
  )
    throw new HttpError(400, 'Only photos and a video can be sent along.')

  const tickets = ticketsOf(state)
  const createdAt = new Date().toISOString()
  const ticket = tickets.add({
    id: tickets.newId(),
    owner: me.id,
    tag,
    description,
    status: 'PENDING',
    mediaUrls: call.saveFiles('photos'),
    videoUrl: call.saveFile('video') ?? null,
    createdAt,
    updatedAt: createdAt,
    notes: [],
  })
  return serializeTicket(ticket)
}

function addUserNote(call: Call) {
  const ticket = ticketsOf(call.state).find(call.param('id'))
  // An unknown id gives `undefined`, which differs from the caller's id too, so missing and
  // foreign tickets get the same reply.
  if (ticket?.owner !== call.me.id) throw new HttpError(404, 'This ticket is not available.')
  const message = call.text('message')?.trim()
  if (!message) throw new HttpError(400, 'Please write a message.')
  if (!isOpen(ticket)) throw new HttpError(400, 'This ticket is closed. Please open a new one.')
  addNote(call.state, ticket, message, false)
  return serializeTicket(ticket)
}

export function register(server: ApiServer) {
  server.get('/support/tickets', listTickets)
  server.post('/support/tickets', createTicket)
  server.post('/support/tickets/:id/notes', addUserNote)

  server.staff.makeEditable<Ticket>('ticket', {
    records: ticketsOf,
    // `note` is not a field of Ticket, so it is kept out of the record; onChange gets it
    // separately.
    toRecordFields: ({ note: _note, ...fields }) => fields,
    // A note that is added here is by the staff.
    onChange: (state, ticket, before, { note }) => {
      // addNote sets `updatedAt` itself, so the second branch is needed only for a status change
      // without a note.
      if (typeof note === 'string') addNote(state, ticket, note, true)
      else if (ticket.status !== before.status) ticket.updatedAt = new Date().toISOString()
    },
    serialize: (_state, ticket) => serializeTicket(ticket),
  })
}
