/*
 * Takes in files, either whole in one request or in chunks through an upload session. A session is
 * opened with the full size, filled by addChunk strictly in order, and then completed, which
 * requires that every byte has arrived. The session routes look it up through findOwnUpload, so
 * only the person who opened it can go on.
 */
import { randomUUID } from 'node:crypto'
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { maxFileBytes } from '../frame/forms'
import { HttpError } from '../frame/httpError'
import { type Upload, uploadsOf } from './uploads'

/**
 * Told to the client as the size to use; addChunk itself takes chunks of other lengths too.
 */
const chunkSize = 256 * 1024
const lifetimeMs = 24 * 60 * 60 * 1000

const serializeUpload = (upload: Upload) => ({
  sessionId: upload.id,
  chunkSize,
  uploadedBytes: upload.receivedBytes,
  fileSize: upload.size,
  status: upload.isComplete ? 'complete' : 'open',
  expiresAt: upload.expiresAt,
})

function findOwnUpload(call: Call): Upload {
  const upload = uploadsOf(call.state).find(call.param('id'))
  // A session that does not exist gets the same reply as one of somebody else.
  if (upload?.person !== call.me.id) throw new HttpError(404, 'This upload is gone.')
  return upload
}

/** Adds a chunk to an upload. The body is only its bytes; the offset is sent as a header. */
function addChunk(call: Call) {
  const upload = findOwnUpload(call)
  const bytes = call.request.body
  const offset = Number(call.request.headers['upload-offset'])
  // The body is a Buffer only because the route asks for `hasRawBody`. A missing offset header
  // becomes NaN and is refused here.
  if (!Buffer.isBuffer(bytes) || !Number.isInteger(offset))
    throw new HttpError(400, 'This part of the file could not be read.')
  // Keeps a chunk that is sent twice from being added twice. After a first chunk of 262,144 bytes
  // only that offset is accepted, and the error tells the client where to go on.
  if (offset !== upload.receivedBytes)
    throw new HttpError(409, 'The upload goes on at another place.', {
      currentOffset: upload.receivedBytes,
    })
  // Checked before the push, so a refused chunk leaves the upload as it was.
  if (upload.receivedBytes + bytes.length > upload.size)
    throw new HttpError(400, 'The file is larger than it was said to be.')
  upload.chunks.push(bytes)
  upload.receivedBytes += bytes.length
  return { uploadedBytes: upload.receivedBytes, fileSize: upload.size }
}

export function register(server: ApiServer) {
  server.post('/upload/sessions', (call) => {
    // A missing size counts as 0 and is refused like an empty file.
    const size = call.number('fileSize') ?? 0
    if (!Number.isInteger(size) || size <= 0) throw new HttpError(400, 'This file is empty.')
    if (size > maxFileBytes) throw new HttpError(413, 'This file is too large. The most is 100 MB.')
    const upload: Upload = {
      id: `up-${randomUUID()}`,
      person: call.me.id,
      name: call.required('fileName'),
      mimeType: call.text('mimeType') || 'application/octet-stream',
      size,
      chunks: [],
      receivedBytes: 0,
      isComplete: false,
      isUsed: false,
      expiresAt: new Date(Date.now() + lifetimeMs).toISOString(),
    }
    return serializeUpload(uploadsOf(call.state).add(upload))
  })
  server.get('/upload/sessions/:id', (call) => serializeUpload(findOwnUpload(call)))
  server.patch('/upload/sessions/:id', { hasRawBody: true }, addChunk)
  server.post('/upload/sessions/:id/complete', (call) => {
    const upload = findOwnUpload(call)
    // addChunk never lets the count exceed the size, so not being less means being equal.
    if (upload.receivedBytes < upload.size)
      throw new HttpError(409, 'A part of the file is still missing.', {
        currentOffset: upload.receivedBytes,
      })
    upload.isComplete = true
    return serializeUpload(upload)
  })

  server.post('/upload', (call) => {
    if (!call.file('file')) throw new HttpError(400, 'Please choose a file.')
    return { url: call.saveFile('file') }
  })

  server.staff.makeEditable<Upload & { gone?: boolean }>('upload', {
    records: uploadsOf,
    // `gone` is no part of an upload; setting it in a staff edit removes the record.
    onChange: (state, upload) => {
      if (upload.gone) uploadsOf(state).remove(upload)
    },
    serialize: (_state, upload) => serializeUpload(upload),
  })
}
