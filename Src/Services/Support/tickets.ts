import { API_ENDPOINTS } from '@/Core/Network'
import {
  type FieldPaths,
  fieldPaths,
  listParser,
  nonEmptyText,
  type Parser,
  parseBoolean,
  parseId,
  parseText,
  readField,
  recordOrEmpty,
  textOrEmpty,
} from '@/Core/parsers'
import type { AnyRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { fileInfo } from '@/Platform/files/files'
import type { FilePart } from '@/Platform/files/files.types'
import { buildFormData } from '@/Services/buildFormData'
import { parseListResponse } from '@/Services/parseListResponse'
import { requireParsed } from '@/Services/requireParsed'
import { server } from '@/Services/server'
import { parseTime } from '@/Services/timestamps'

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

const FIELD_PATHS = {
  mediaUrls: fieldPaths('mediaUrls media'),
  isStaff: fieldPaths('isStaff is_staff'),
  createdAt: fieldPaths('createdAt created_at'),
  updatedAt: fieldPaths('updatedAt updated_at'),
}

const readTime = (record: AnyRecord, paths: FieldPaths): string =>
  parseTime(readField(record, paths)) ?? new Date().toISOString()

const parseNote: Parser<SupportTicketNote> = (value) => {
  const record = recordOrEmpty(value)
  // A note without an id is identified by its whole content.
  const noteId = parseId(record.id) ?? (nonEmptyText(record.message) && JSON.stringify(record))
  return noteId === undefined
    ? undefined
    : {
        id: noteId,
        message: textOrEmpty(record.message),
        isStaff: parseBoolean(readField(record, FIELD_PATHS.isStaff)) ?? false,
        createdAt: readTime(record, FIELD_PATHS.createdAt),
      }
}

/** Reads a ticket, whichever field names the server uses; `undefined` if it has no id. */
export const normalizeTicket: Parser<SupportTicket> = (value) => {
  const record = recordOrEmpty(value)
  const ticketId = parseId(record.id)
  return ticketId === undefined
    ? undefined
    : {
        id: ticketId,
        tag: textOrEmpty(record.tag),
        description: textOrEmpty(record.description),
        status: textOrEmpty(record.status),
        mediaUrls: listParser(parseText)(readField(record, FIELD_PATHS.mediaUrls)) ?? [],
        videoUrl: parseText(record.videoUrl) ?? null,
        createdAt: readTime(record, FIELD_PATHS.createdAt),
        updatedAt: readTime(record, FIELD_PATHS.updatedAt),
        notes: listParser(parseNote)(record.notes) ?? [],
      }
}

/** "PENDING" returns all open tickets, "RESOLVED" all others; without a `status`, every ticket. */
export const fetchSupportTickets = async (status?: string): Promise<SupportTicket[]> =>
  requireParsed(
    listParser(normalizeTicket)(
      parseListResponse(await server.get(API_ENDPOINTS.support.tickets, { status })),
    ),
  )

const MIN_TIMEOUT_MS = 120_000
/** The time limit of an upload allows for this speed, in bytes per millisecond. */
const MIN_BYTES_PER_MS = 30

async function totalSize(files: FilePart[]): Promise<number> {
  const infos = await Promise.all(files.map(({ uri }) => fileInfo(uri)))
  return infos.reduce((sum, info) => sum + (info?.size ?? 0), 0)
}

export async function createSupportTicket(
  ticket: NewTicket,
  onProgress?: (uploadedFraction: number) => void,
): Promise<SupportTicket> {
  const { tag, description, photos = [], video } = ticket
  const form = buildFormData({ tag, description, photos, video })
  const size = await totalSize(video ? [...photos, video] : photos)
  const timeLimitMs = Math.max(MIN_TIMEOUT_MS, size / MIN_BYTES_PER_MS)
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
