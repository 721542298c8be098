import { createServer } from 'node:net'
import { portHint } from './system.mjs'

const USUAL = 4000

/** Why a server cannot use the port: 'EADDRINUSE', or 'EACCES' if the system reserves it. */
const hindranceOn = (host, port) =>
  new Promise((resolve) => {
    const server = createServer()
    server.on('error', ({ code }) =>
      resolve(['EADDRINUSE', 'EACCES'].includes(code) ? code : undefined),
    )
    server.listen({ host, port }, () => server.close(() => resolve()))
  })

/**
 * Why a server cannot use the port on "localhost": browsers try IPv4 and IPv6, so both must be
 * free.
 */
const hindranceAt = async (port) =>
  (await hindranceOn('127.0.0.1', port)) ?? (await hindranceOn('::1', port))

/** The first free port from this one on, or from 4000 on if it is not a valid port. */
export async function freePort(wanted) {
  let port = Number(wanted)
  if (!isPort(port)) port = USUAL
  while (await hindranceAt(port)) port = port < 65535 ? port + 1 : USUAL
  return port
}

const isPort = (port) => Number.isInteger(port) && port > 0 && port < 65536

/** The port set in PORT, or 4000. If it cannot be used, suggests another one and exits. */
export async function wantedPort(command) {
  const asked = process.env.PORT || USUAL
  const port = Number(asked)
  const hindrance = isPort(port) ? await hindranceAt(port) : 'EINVAL'
  if (!hindrance) return port
  const why = {
    EADDRINUSE: `Port ${port} is taken.`,
    EACCES: `Port ${port} belongs to the system.`,
    EINVAL: `"${asked}" is no port.`,
  }
  const other = await freePort(hindrance === 'EADDRINUSE' ? port + 1 : USUAL)
  console.error(`${why[hindrance]} Choose another: ${portHint(other, command)}`)
  process.exit(1)
}
