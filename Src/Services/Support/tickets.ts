import { API_ENDPOINTS } from '@/Core/Network'
import {
  type FieldPaths,
  fieldPaths,
  first,
  flag,
  id,
  listOf,
  type Reader,
  recordIn,
  text,
  textOf,
} from '@/Core/readers'
import type { AnyRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { fileInfo } from '@/Platform/files/files'
import type { FilePart } from '@/Platform/files/files.types'
import { formOf } from '@/Services/formOf'
import { listFromResponse } from '@/Services/listFromResponse'
import { requireParsed } from '@/Services/requireParsed'
import { server } from '@/Services/server'
import { isoTime } from '@/Services/timestamps'

export interface SupportTicketNote {
  id: Id
  message: string
  /** The support team wrote it, not the person. */
  isStaff: boolean
  createdAt: string
}

export interface SupportTicket {
  id: Id
  tag: string
  description: string
  status: string
  mediaUrls: string[]
  videoUrl: string | null
  createdAt: string
  updatedAt: string
  notes: SupportTicketNote[]
}

interface NewTicket {
  tag: string
  description: string
  photos?: FilePart[]
  video?: FilePart | null
}

const FIELDS = {
  mediaUrls: fieldPaths('mediaUrls media'),
  isStaff: fieldPaths('isStaff is_staff'),
  createdAt: fieldPaths('createdAt created_at'),
  updatedAt: fieldPaths('updatedAt updated_at'),
}

const timeIn = (record: AnyRecord, places: FieldPaths): string =>
  isoTime(first(record, places)) ?? new Date().toISOString()

const noteOf: Reader<SupportTicketNote> = (value) => {
  const record = recordIn(value)
  // A note without an id is identified by its whole content.
  const noteId = id(record.id) ?? (text(record.message) && JSON.stringify(record))
  return noteId === undefined
    ? undefined
    : {
        id: noteId,
        message: textOf(record.message),
        isStaff: flag(first(record, FIELDS.isStaff)) ?? false,
        createdAt: timeIn(record, FIELDS.createdAt),
      }
}

/** Reads a ticket, whichever field names the server uses; `undefined` if it has no id. */
export const normalizeTicket: Reader<SupportTicket> = (value) => {
  const record = recordIn(value)
  const ticketId = id(record.id)
  return ticketId === undefined
    ? undefined
    : {
        id: ticketId,
        tag: textOf(record.tag),
        description: textOf(record.description),
        status: textOf(record.status),
        mediaUrls: listOf(text)(first(record, FIELDS.mediaUrls)) ?? [],
        videoUrl: text(record.videoUrl) ?? null,
        createdAt: timeIn(record, FIELDS.createdAt),
        updatedAt: timeIn(record, FIELDS.updatedAt),
        notes: listOf(noteOf)(record.notes) ?? [],
      }
}

/** "PENDING" returns all open tickets, "RESOLVED" all others; without a `status`, every ticket. */
export const fetchSupportTickets = async (status?: string): Promise<SupportTicket[]> =>
  requireParsed(
    listOf(normalizeTicket)(
      listFromResponse(await server.get(API_ENDPOINTS.support.tickets, { status })),
    ),
  )

const SHORTEST_LIMIT_MS = 120_000
/** The time limit of an upload allows for this speed, in bytes per millisecond. */
const SLOWEST = 30

async function sizeOf(files: FilePart[]): Promise<number> {
  const found = await Promise.all(files.map(({ uri }) => fileInfo(uri)))
  return found.reduce((sum, file) => sum + (file?.size ?? 0), 0)
}

export async function createSupportTicket(
  ticket: NewTicket,
  onProgress?: (share: number) => void,
): Promise<SupportTicket> {
  const { tag, description, photos = [], video } = ticket
  const form = formOf({ tag, description, photos, video })
  const size = await sizeOf(video ? [...photos, video] : photos)
  const timeLimitMs = Math.max(SHORTEST_LIMIT_MS, size / SLOWEST)
  const response = await server.form(API_ENDPOINTS.support.tickets, form, {
    timeLimitMs,
    onProgress,
  })
  return requireParsed(normalizeTicket(response))
}

export const addTicketNote = async (ticketId: Id, message: string): Promise<SupportTicket> =>
  requireParsed(
    normalizeTicket(await server.post(API_ENDPOINTS.support.addNote(ticketId), { message })),
  )
