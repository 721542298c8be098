/*
 * Tests the app pages through a real server on a local port, once for each way of serving them.
 * The first suite writes a small app folder to the temporary directory, shares one server between
 * its cases and removes the folder at the end. The second test starts a small HTTP server in the
 * role of the development server, then checks that a page and a foreign upgrade pass through to it
 * while Socket.IO still connects to the server itself.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { createServer, request } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { io } from 'socket.io-client'
import { type RunningServer, startServer } from '../server'

const passphrases = { client: 'A'.repeat(43), server: 'B'.repeat(43) }

describe('the built app', () => {
  const folder = mkdtempSync(path.join(tmpdir(), 'app-'))
  // The name carries 32 hexadecimal digits, more than the 20 that `appPages.ts` needs to take it
  // for a content hash and send `immutable`.
  const script = `_expo/entry-${'0f'.repeat(16)}.js`
  let server: RunningServer
  beforeAll(async () => {
    mkdirSync(path.join(folder, 'web/_expo'), { recursive: true })
    writeFileSync(path.join(folder, 'web/index.html'), '<p>The app</p>')
    writeFileSync(path.join(folder, 'web', script), 'run()')
    // Lies beside `web`, not in it, so the case with `%2e%2e%2f` would receive this text if a path
    // could climb out of the served folder.
    writeFileSync(path.join(folder, 'secret.txt'), 'secret')
    server = await startServer({ passphrases, app: path.join(folder, 'web') })
  })
  afterAll(async () => {
    await server.close()
    rmSync(folder, { recursive: true })
  })

  test.each([
    { url: '/', status: 200, text: '<p>The app</p>', cache: 'no-cache' },
    { url: '/user/nabila.k?from=link', status: 200, text: '<p>The app</p>', cache: 'no-cache' },
    { url: `/${script}`, status: 200, text: 'run()', cache: expect.stringContaining('immutable') },
    { url: '/_expo/gone.js', status: 404 },
    { url: '/%2e%2e%2fsecret.txt', status: 200, text: '<p>The app</p>' },
    { url: '/api/v1/nothing', status: 404, text: expect.stringContaining('"success":false') },
  ])('answers $url with $status', async ({ url, status, text, cache }) => {
    const response = await fetch(server.address + url)
    expect(response.status).toBe(status)
    if (text) expect(await response.text()).toEqual(text)
    if (cache) expect(response.headers.get('cache-control')).toEqual(cache)
  })
})

test('pages and sockets of the development server are proxied, beside the sockets of this server', async () => {
  // Repeats the URL in its answer, which shows that path and query arrive unchanged.
  const app = createServer(({ url }, response) => response.end(`built ${url}`))
  app.on('upgrade', (_request, socket) => {
    socket.write('HTTP/1.1 101 Switching Protocols\r\nconnection: upgrade\r\nupgrade: echo\r\n\r\n')
    socket.pipe(socket)
  })
  await new Promise<void>((resolve) => app.listen(0, '127.0.0.1', resolve))
  const { port } = app.address() as AddressInfo
  const server = await startServer({ passphrases, app: `http://127.0.0.1:${port}` })

  expect(await (await fetch(`${server.address}/index.bundle?dev=true`)).text()).toBe(
    'built /index.bundle?dev=true',
  )
  const echo = await new Promise((resolve) => {
    const upgrade = request(`${server.address}/hot`, {
      headers: { connection: 'upgrade', upgrade: 'echo' },
    })
    upgrade.on('upgrade', (_response, socket) => {
      socket.once('data', (data) => {
        socket.destroy()
        resolve(String(data))
      })
      socket.write('changed')
    })
    upgrade.end()
  })
  expect(echo).toBe('changed')

  // Polling is left out, so that connecting needs an upgrade, which the proxy's listener must
  // leave to Socket.IO.
  const socket = io(server.address, { transports: ['websocket'] })
  await new Promise<void>((resolve) => socket.on('connect', resolve))
  socket.disconnect()
  await server.close()
  app.closeAllConnections()
  app.close()
})
