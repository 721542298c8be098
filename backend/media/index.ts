/*
 * Serves media over HTTP: sample files read from disk, and uploaded files held in the server's
 * state. Each route passes the wildcard part of its URL to a finder, and `sendFile` answers with
 * the whole file or the byte range asked for. `saveMedia` is the way in for uploads and returns
 * the path to fetch them by.
 */
import { readFile } from 'node:fs/promises'
import path from 'node:path'
import type { FastifyReply, FastifyRequest } from 'fastify'
import type { ApiServer } from '../frame/apiServer'
import { HttpError } from '../frame/httpError'
import { readRange } from './range'
import { type MediaFile, uploadedFilesOf } from './sent'

const folder = path.join(__dirname, 'files')

const contentTypes: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.gif': 'image/gif',
  '.mp4': 'video/mp4',
  '.m4s': 'video/iso.segment',
  '.m3u8': 'application/vnd.apple.mpegurl',
  '.mp3': 'audio/mpeg',
}

const fileCache = new Map<string, Promise<MediaFile>>()

/** A sample file. Kept in memory, as these files don't change while the server runs. */
const readSampleFile = (name: string): Promise<MediaFile> => {
  // The cache holds promises, so requests that arrive during the first read share it.
  const cached = fileCache.get(name)
  if (cached) return cached
  // The leading slash keeps `..` from climbing above `folder`: `../../a.jpg` normalises to
  // `/a.jpg`.
  const file = path.join(folder, path.normalize(`/${name}`))
  const type = contentTypes[path.extname(file)]
  if (!type || name.includes('\0'))
    return Promise.reject(new HttpError(404, 'There is no such file.'))
  const promise = readFile(file).then(
    (bytes) => ({ type, bytes }),
    () => {
      // Forgets a failed read, so that a later request tries the disk again.
      fileCache.delete(name)
      throw new HttpError(404, 'There is no such file.')
    },
  )
  fileCache.set(name, promise)
  return promise
}

const sendFile = (request: FastifyRequest, reply: FastifyReply, { type, bytes }: MediaFile) => {
  reply
    .type(type)
    .header('accept-ranges', 'bytes')
    .header('cache-control', 'public, max-age=3600')
    .header('x-content-type-options', 'nosniff')
  const range = readRange(request.headers.range, bytes.length)
  if (range === 'outside')
    return reply.code(416).header('content-range', `bytes */${bytes.length}`).send()
  if (!range) return reply.send(bytes)
  // `last` is inclusive but the end of `subarray` is not, hence the + 1: bytes 2-4 of ten are
  // `subarray(2, 5)`.
  return reply
    .code(206)
    .header('content-range', `bytes ${range.first}-${range.last}/${bytes.length}`)
    .send(bytes.subarray(range.first, range.last + 1))
}

export function register(server: ApiServer) {
  server.services.saveMedia = (state, file) => uploadedFilesOf(state).save(file)

  const serveFiles = (
    url: string,
    findFile: (name: string) => MediaFile | undefined | Promise<MediaFile>,
  ) =>
    server.http.get(url, { exposeHeadRoute: true }, async (request, reply) => {
      const file = await findFile((request.params as Record<string, string>)['*'] ?? '')
      if (!file) throw new HttpError(404, 'There is no such file.')
      return sendFile(request, reply, file)
    })
  serveFiles('/media/*', readSampleFile)
  serveFiles('/media/sent/*', (name) => uploadedFilesOf(server.state).find(name))
  serveFiles('/landing/icons/*', (name) => readSampleFile(`stickers/${name}`))
  // The cover `/uploads/unnamed.png` is thus read from `files/sounds/unnamed.png`.
  serveFiles('/uploads/*', (name) => readSampleFile(`sounds/${name}`))
}
