import { createServer } from 'node:net'
import { portHint } from './system.mjs'

const DEFAULT_PORT = 4000

/** Why a server cannot use the port: 'EADDRINUSE', or 'EACCES' if the system reserves it. */
const portErrorOn = (host, port) =>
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
const findPortError = async (port) =>
  (await portErrorOn('127.0.0.1', port)) ?? (await portErrorOn('::1', port))

/** The first free port from this one on, or from 4000 on if it is not a valid port. */
export async function freePort(firstPort) {
  let port = Number(firstPort)
  if (!isPort(port)) port = DEFAULT_PORT
  while (await findPortError(port)) port = port < 65535 ? port + 1 : DEFAULT_PORT
  return port
}

const isPort = (port) => Number.isInteger(port) && port > 0 && port < 65536

/** The port set in PORT, or 4000. If it cannot be used, suggests another one and exits. */
export async function requirePort(command) {
  const requestedPort = process.env.PORT || DEFAULT_PORT
  const port = Number(requestedPort)
  const portError = isPort(port) ? await findPortError(port) : 'EINVAL'
  if (!portError) return port
  const messages = {
    EADDRINUSE: `Port ${port} is taken.`,
    EACCES: `Port ${port} belongs to the system.`,
    EINVAL: `"${requestedPort}" is no port.`,
  }
  const freeAlternative = await freePort(portError === 'EADDRINUSE' ? port + 1 : DEFAULT_PORT)
  console.error(`${messages[portError]} Choose another: ${portHint(freeAlternative, command)}`)
  process.exit(1)
}
