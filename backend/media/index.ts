import { readFile } from 'node:fs/promises'
import path from 'node:path'
import type { FastifyReply, FastifyRequest } from 'fastify'
import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { readRange } from './range'
import { type SentMedia, sentFilesOf } from './sent'

const folder = path.join(__dirname, 'files')

const types: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.gif': 'image/gif',
  '.mp4': 'video/mp4',
  '.m4s': 'video/iso.segment',
  '.m3u8': 'application/vnd.apple.mpegurl',
  '.mp3': 'audio/mpeg',
}

const kept = new Map<string, Promise<SentMedia>>()

/** A sample file. Kept in memory, as these files don't change while the server runs. */
const ownFile = (name: string): Promise<SentMedia> => {
  const known = kept.get(name)
  if (known) return known
  const file = path.join(folder, path.normalize(`/${name}`))
  const type = types[path.extname(file)]
  if (!type || name.includes('\0'))
    return Promise.reject(new Refusal(404, 'There is no such file.'))
  const reading = readFile(file).then(
    (bytes) => ({ type, bytes }),
    () => {
      kept.delete(name)
      throw new Refusal(404, 'There is no such file.')
    },
  )
  kept.set(name, reading)
  return reading
}

const send = (request: FastifyRequest, reply: FastifyReply, { type, bytes }: SentMedia) => {
  reply
    .type(type)
    .header('accept-ranges', 'bytes')
    .header('cache-control', 'public, max-age=3600')
    .header('x-content-type-options', 'nosniff')
  const range = readRange(request.headers.range, bytes.length)
  if (range === 'outside')
    return reply.code(416).header('content-range', `bytes */${bytes.length}`).send()
  if (!range) return reply.send(bytes)
  return reply
    .code(206)
    .header('content-range', `bytes ${range.first}-${range.last}/${bytes.length}`)
    .send(bytes.subarray(range.first, range.last + 1))
}

export function register(server: Frame) {
  server.outside.saveMedia = (world, file) => sentFilesOf(world).keep(file)

  const serve = (url: string, find: (name: string) => SentMedia | undefined | Promise<SentMedia>) =>
    server.http.get(url, { exposeHeadRoute: true }, async (request, reply) => {
      const file = await find((request.params as Record<string, string>)['*'] ?? '')
      if (!file) throw new Refusal(404, 'There is no such file.')
      return send(request, reply, file)
    })
  serve('/media/*', ownFile)
  serve('/media/sent/*', (name) => sentFilesOf(server.world).find(name))
  serve('/landing/icons/*', (name) => ownFile(`stickers/${name}`))
  serve('/uploads/*', (name) => ownFile(`sounds/${name}`))
}
