import { API_ENDPOINTS } from '@/Core/Network'
import { flag, id, listOf, type Reader, text } from '@/Core/readers'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { appendFile, fileInfo } from '@/Platform/files/files'
import type { FilePart } from '@/Platform/files/files.types'
import { server } from '@/Services/server'
import { usable } from '@/Services/usable'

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

export interface NewTicket {
  tag: string
  description: string
  photos?: FilePart[]
  video?: FilePart | null
}

/** The first of these fields that holds anything. */
const given = (record: AnyRecord, ...names: string[]): unknown =>
  names.map((name) => record[name]).find((value) => value !== undefined && value !== null)

const timeIn = (record: AnyRecord, ...names: string[]): string =>
  text(given(record, ...names)) ?? new Date().toISOString()

const noteOf: Reader<SupportTicketNote> = (value) => {
  const noteId = isRecord(value) ? id(value.id) : undefined
  if (!isRecord(value) || noteId === undefined) return undefined
  return {
    id: noteId,
    message: text(value.message) ?? '',
    isStaff: flag(given(value, 'isStaff', 'is_staff')) ?? false,
    createdAt: timeIn(value, 'createdAt', 'created_at'),
  }
}

/** A ticket as the server sends it, under any of its names. Without an id it is none. */
export const normalizeTicket: Reader<SupportTicket> = (value) => {
  const ticketId = isRecord(value) ? id(value.id) : undefined
  if (!isRecord(value) || ticketId === undefined) return undefined
  return {
    id: ticketId,
    tag: text(value.tag) ?? '',
    description: text(value.description) ?? '',
    status: text(value.status) ?? '',
    mediaUrls: listOf(text)(given(value, 'mediaUrls', 'media')) ?? [],
    videoUrl: text(value.videoUrl) ?? null,
    createdAt: timeIn(value, 'createdAt', 'created_at'),
    updatedAt: timeIn(value, 'updatedAt', 'updated_at'),
    notes: listOf(noteOf)(value.notes) ?? [],
  }
}

/** "PENDING" gives all that are open, "RESOLVED" all others, and no status every ticket. */
export const fetchSupportTickets = async (status?: string): Promise<SupportTicket[]> =>
  usable(listOf(normalizeTicket)(await server.get(API_ENDPOINTS.support.tickets, { status })))

const SHORTEST_LIMIT_MS = 120_000
/** What the slowest networks still carry, in bytes a millisecond. */
const SLOWEST = 30

async function sizeOf(files: FilePart[]): Promise<number> {
  const found = await Promise.all(files.map(({ uri }) => fileInfo(uri)))
  return found.reduce((sum, file) => sum + (file?.size ?? 0), 0)
}

export async function createSupportTicket(ticket: NewTicket): Promise<SupportTicket> {
  const { tag, description, photos = [], video } = ticket
  const form = new FormData()
  form.append('tag', tag)
  form.append('description', description)
  for (const photo of photos) appendFile(form, 'photos', photo)
  if (video) appendFile(form, 'video', video)
  const size = await sizeOf(video ? [...photos, video] : photos)
  const timeLimitMs = Math.max(SHORTEST_LIMIT_MS, size / SLOWEST)
  const sent = await server.form(API_ENDPOINTS.support.tickets, form, { timeLimitMs })
  return usable(normalizeTicket(sent))
}

export const addTicketNote = async (ticketId: Id, message: string): Promise<SupportTicket> =>
  usable(normalizeTicket(await server.post(API_ENDPOINTS.support.addNote(ticketId), { message })))
