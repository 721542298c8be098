import { readFile, stat } from 'node:fs/promises'
import { type IncomingMessage, request as sendOn } from 'node:http'
import path from 'node:path'
import type { Duplex } from 'node:stream'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { FastifyReply, FastifyRequest } from 'fastify'
import type { Frame } from './frame'
import { Refusal } from './refusal'

/** Serves the app's files, or proxies its development server, at URLs that belong to no feature. */
export function serveApp(server: Frame, app: string) {
  const isDevelopment = /^https?:/.test(app)
  const appPage = isDevelopment ? passOn(server, new URL(app)) : filesIn(path.resolve(app))
  if (!isDevelopment)
    server.http.server.on('upgrade', ({ url }: IncomingMessage, socket: Duplex) => {
      if (!url?.startsWith('/socket.io/')) socket.destroy()
    })
  server.http.setNotFoundHandler((request, reply) => {
    if (/^\/(api|control|media|tiles|geo|gifs|push|google|landing|uploads)\//.test(request.url))
      throw new Refusal(404, 'This is not available.')
    return appPage(request, reply)
  })
}

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.otf': 'font/otf',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
  '.wav': 'audio/wav',
  '.mp4': 'video/mp4',
  '.wasm': 'application/wasm',
}
const packable = /^text|json|svg|ttf|otf|wasm/
const gzipped = promisify(gzip)

function filesIn(folder: string) {
  const packed = new Map<string, Promise<Buffer>>()

  async function fileAt(pathname: string) {
    const file = path.join(folder, path.normalize(`/${pathname}`))
    const found = await stat(file).catch(() => undefined)
    return found?.isFile() ? { file, version: `${found.mtimeMs}-${found.size}` } : undefined
  }

  return async (request: FastifyRequest, reply: FastifyReply) => {
    if (request.method !== 'GET' && request.method !== 'HEAD')
      throw new Refusal(404, 'This is not available.')
    const { pathname } = new URL(request.url, 'http://app')
    const wanted = await fileAt(decodePath(pathname))
    const isPart = /^\/(_expo|assets)\//.test(pathname)
    const served = wanted ?? (isPart ? undefined : await fileAt('index.html'))
    if (!served) return reply.code(404).type('text/plain').send('The app is not built yet.')

    const { file, version } = served
    const type = types[path.extname(file)] ?? 'application/octet-stream'
    // Names with a content hash can be cached for good; other files are revalidated.
    const isMarked = /[.-][0-9a-f]{20,}\./.test(path.basename(file))
    reply
      .type(type)
      .header('etag', `"${version}"`)
      .header('vary', 'accept-encoding')
      .header('cache-control', isMarked ? 'public, max-age=31536000, immutable' : 'no-cache')
    if (request.headers['if-none-match'] === `"${version}"`) return reply.code(304).send()

    const takesGzip = String(request.headers['accept-encoding'] ?? '').includes('gzip')
    if (!takesGzip || !packable.test(type)) return reply.send(await readFile(file))
    const key = `${file} ${version}`
    const body = packed.get(key) ?? readFile(file).then((bytes) => gzipped(bytes))
    packed.set(key, body)
    return reply.header('content-encoding', 'gzip').send(await body)
  }
}

function decodePath(pathname: string) {
  try {
    return decodeURIComponent(pathname).replaceAll('\0', '')
  } catch {
    return '/'
  }
}

/** Shown while the development server cannot be reached. Reloads every second. */
const STARTING = `<!doctype html><meta http-equiv="refresh" content="1"><title>Tarnivel</title>
<p style="font: 16px sans-serif; text-align: center; margin-top: 40vh">Tarnivel is starting …</p>`

/** Proxies pages, bundles and the sockets for fast refresh to the app's development server. */
function passOn(server: Frame, target: URL) {
  const sendTo = (request: IncomingMessage) =>
    sendOn({
      host: target.hostname,
      port: target.port || 80,
      method: request.method,
      path: request.url,
      headers: {
        ...request.headers,
        host: target.host,
        ...(request.headers.origin && { origin: target.origin }),
      },
    })

  server.http.server.on('upgrade', (request: IncomingMessage, socket: Duplex, head: Buffer) => {
    if (request.url?.startsWith('/socket.io/')) return
    const onward = sendTo(request)
    onward.on('upgrade', (answer, far, farHead) => {
      const headers = Object.entries(answer.headers).map(([name, value]) => `${name}: ${value}`)
      socket.write(`HTTP/1.1 101 Switching Protocols\r\n${headers.join('\r\n')}\r\n\r\n`)
      socket.write(farHead)
      far.write(head)
      far.pipe(socket).pipe(far)
      far.on('error', () => socket.destroy())
      socket.on('error', () => far.destroy())
    })
    onward.on('response', () => socket.destroy())
    onward.on('error', () => socket.destroy())
    onward.end()
  })

  return (request: FastifyRequest, reply: FastifyReply) => {
    reply.hijack()
    const onward = sendTo(request.raw)
    onward.on('response', (answer) => {
      reply.raw.writeHead(answer.statusCode ?? 502, answer.headers)
      answer.pipe(reply.raw)
    })
    onward.on('error', () => {
      if (!reply.raw.headersSent) reply.raw.writeHead(502, { 'content-type': types['.html'] })
      reply.raw.end(STARTING)
    })
    // The request can't be piped: Fastify has already read its stream into `request.body`.
    onward.end(Buffer.isBuffer(request.body) ? request.body : undefined)
  }
}
