/*
 * Answers the requests that no route has claimed, from a folder with the built app or through a
 * proxy to a development server. `serveApp` picks one of the two at start and installs it behind
 * the not-found handler, where URLs under the listed prefixes are refused first. The folder
 * handler falls back to `index.html`, so that page addresses known only to the app still open it,
 * and keeps compressed files in memory. WebSocket upgrades do not pass through that handler, so
 * each mode adds its own listener for them, and both leave `/socket.io/` alone.
 */
import { readFile, stat } from 'node:fs/promises'
import { request as httpRequest, type IncomingMessage } from 'node:http'
import path from 'node:path'
import type { Duplex } from 'node:stream'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { FastifyReply, FastifyRequest } from 'fastify'
import type { ApiServer } from './apiServer'
import { HttpError } from './httpError'

/** Serves the app's files, or proxies its development server, at URLs that belong to no feature. */
export function serveApp(server: ApiServer, folderOrUrl: string) {
  const isDevelopment = /^https?:/.test(folderOrUrl)
  const handleAppRequest = isDevelopment
    ? createProxyHandler(server, new URL(folderOrUrl))
    : createFolderHandler(path.resolve(folderOrUrl))
  if (!isDevelopment)
    // Closes other WebSockets: nobody answers them.
    server.http.server.on('upgrade', ({ url }: IncomingMessage, socket: Duplex) => {
      if (!url?.startsWith('/socket.io/')) socket.destroy()
    })
  server.http.setNotFoundHandler((request, reply) => {
    // Without this check, an unknown address such as `/api/v1/nothing` would get `index.html` with
    // status 200 from the folder handler instead of an error.
    if (/^\/(api|control|media|tiles|geo|gifs|push|google|landing|uploads)\//.test(request.url))
      throw new HttpError(404, 'This is not available.')
    return handleAppRequest(request, reply)
  })
}

const contentTypes: Record<string, string> = {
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
/**
 * The `^` binds only to `text`; the other words match anywhere, as in `image/svg+xml`. PNG and
 * WOFF2 do not match and are sent as they are.
 */
const compressibleTypes = /^text|json|svg|ttf|otf|wasm/
const gzipAsync = promisify(gzip)

function createFolderHandler(folder: string) {
  // Holds promises rather than buffers, so that requests arriving during a compression share its
  // result. The version in the key makes a changed file miss the old entry.
  const gzippedFiles = new Map<string, Promise<Buffer>>()

  async function findFile(pathname: string) {
    // The leading slash makes `normalize` drop any `..` that would climb above the root:
    // `/../secret.txt` becomes `/secret.txt`, which is then looked up inside `folder`.
    const file = path.join(folder, path.normalize(`/${pathname}`))
    const stats = await stat(file).catch(() => undefined)
    return stats?.isFile() ? { file, version: `${stats.mtimeMs}-${stats.size}` } : undefined
  }

  return async (request: FastifyRequest, reply: FastifyReply) => {
    if (request.method !== 'GET' && request.method !== 'HEAD')
      throw new HttpError(404, 'This is not available.')
    const { pathname } = new URL(request.url, 'http://app')
    const requestedFile = await findFile(decodePath(pathname))
    // A missing script must end in a 404: with the fallback, the browser would receive HTML where
    // it expects code.
    const isAsset = /^\/(_expo|assets)\//.test(pathname)
    const servedFile = requestedFile ?? (isAsset ? undefined : await findFile('index.html'))
    if (!servedFile) return reply.code(404).type('text/plain').send('The app is not built yet.')

    const { file, version } = servedFile
    const type = contentTypes[path.extname(file)] ?? 'application/octet-stream'
    // Names with a content hash can be cached for good; other files are revalidated.
    const hasContentHash = /[.-][0-9a-f]{20,}\./.test(path.basename(file))
    reply
      .type(type)
      .header('etag', `"${version}"`)
      .header('vary', 'accept-encoding')
      .header('cache-control', hasContentHash ? 'public, max-age=31536000, immutable' : 'no-cache')
    // Comes after the headers are set, so that the 304 carries them too.
    if (request.headers['if-none-match'] === `"${version}"`) return reply.code(304).send()

    const acceptsGzip = String(request.headers['accept-encoding'] ?? '').includes('gzip')
    if (!acceptsGzip || !compressibleTypes.test(type)) return reply.send(await readFile(file))
    const key = `${file} ${version}`
    const body = gzippedFiles.get(key) ?? readFile(file).then((bytes) => gzipAsync(bytes))
    gzippedFiles.set(key, body)
    return reply.header('content-encoding', 'gzip').send(await body)
  }
}

function decodePath(pathname: string) {
  try {
    return decodeURIComponent(pathname).replaceAll('\0', '')
  } catch {
    // A malformed escape such as `%zz` leads to the folder itself, which is not a file, so a page
    // request gets `index.html`.
    return '/'
  }
}

/** Shown while the development server cannot be reached. Reloads every second. */
const STARTING_PAGE = `<!doctype html><meta http-equiv="refresh" content="1"><title>Tarnivel</title>
<p style="font: 16px sans-serif; text-align: center; margin-top: 40vh">Tarnivel is starting …</p>`

/** Proxies pages, bundles and the sockets for fast refresh to the app's development server. */
function createProxyHandler(server: ApiServer, target: URL) {
  // `host` and `origin` name the target instead of this server, as if the client had called it
  // directly. A request without an origin gets none.
  const forwardRequest = (request: IncomingMessage) =>
    httpRequest({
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
    const proxyRequest = forwardRequest(request)
    proxyRequest.on('upgrade', (response, upstream, upstreamHead) => {
      const headers = Object.entries(response.headers).map(([name, value]) => `${name}: ${value}`)
      socket.write(`HTTP/1.1 101 Switching Protocols\r\n${headers.join('\r\n')}\r\n\r\n`)
      // Both heads hold bytes that arrived together with the handshake. They are written before
      // the pipes start, or later data would overtake them.
      socket.write(upstreamHead)
      upstream.write(head)
      upstream.pipe(socket).pipe(upstream)
      upstream.on('error', () => socket.destroy())
      socket.on('error', () => upstream.destroy())
    })
    // An ordinary response means that the development server declined the upgrade, so there is
    // nothing to connect.
    proxyRequest.on('response', () => socket.destroy())
    proxyRequest.on('error', () => socket.destroy())
    proxyRequest.end()
  })

  return (request: FastifyRequest, reply: FastifyReply) => {
    // From here on Fastify sends no reply of its own; the handlers below write to `reply.raw`.
    reply.hijack()
    const proxyRequest = forwardRequest(request.raw)
    proxyRequest.on('response', (response) => {
      reply.raw.writeHead(response.statusCode ?? 502, response.headers)
      response.pipe(reply.raw)
    })
    proxyRequest.on('error', () => {
      // Headers can be written only once, and the connection may fail after the response has
      // begun.
      if (!reply.raw.headersSent)
        reply.raw.writeHead(502, { 'content-type': contentTypes['.html'] })
      reply.raw.end(STARTING_PAGE)
    })
    // The request can't be piped: Fastify has already read its stream into `request.body`.
    proxyRequest.end(Buffer.isBuffer(request.body) ? request.body : undefined)
  }
}
