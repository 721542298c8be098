import type { Call } from '../frame/call'
import type { SentFile } from '../frame/forms'
import { HttpError } from '../frame/httpError'
import { Records } from '../frame/records'
import { defineData } from '../state/serverState'

export type Upload = {
  id: string
  person: number
  name: string
  mimeType: string
  size: number
  chunks: Buffer[]
  receivedBytes: number
  isComplete: boolean
  isUsed: boolean
  expiresAt: string
}

export const uploadsOf = defineData(() => new Records<Upload>('upload'))

const readUploadIds = (call: Call) => call.texts('uploadSessionIds') ?? []

/** The files of the uploads in `uploadSessionIds`. Each can be used once, by its sender. */
export function readFinishedUploads(call: Call): SentFile[] {
  const ids = readUploadIds(call)
  const uploads = ids.map((id) => uploadsOf(call.state).find(id))
  const isUsable = (upload: Upload | undefined): upload is Upload =>
    upload?.person === call.me.id && upload.isComplete && !upload.isUsed
  if (!uploads.every(isUsable) || new Set(ids).size !== ids.length)
    throw new HttpError(400, 'The upload is not complete. Please choose the file again.')
  return uploads.map((upload) => {
    const buffer = Buffer.concat(upload.chunks)
    return { field: 'media', name: upload.name, mimeType: upload.mimeType, buffer }
  })
}

/** Marks the call's uploads as used, so that nothing else can be made from them. */
export function markUploadsUsed(call: Call) {
  for (const id of readUploadIds(call)) {
    const upload = uploadsOf(call.state).find(id)
    if (upload) Object.assign(upload, { isUsed: true, chunks: [] })
  }
}
