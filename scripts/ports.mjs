import { createServer } from 'node:net'
import { portHint } from './system.mjs'

const USUAL = 4000

/** Why nobody can listen there: 'EADDRINUSE', or 'EACCES' for a port that the system keeps. */
const hindranceOn = (host, port) =>
  new Promise((resolve) => {
    const server = createServer()
    server.on('error', ({ code }) =>
      resolve(['EADDRINUSE', 'EACCES'].includes(code) ? code : undefined),
    )
    server.listen({ host, port }, () => server.close(() => resolve()))
  })

/** Whether "localhost" leads to nobody else there: a browser tries both kinds of address. */
const hindranceAt = async (port) =>
  (await hindranceOn('127.0.0.1', port)) ?? (await hindranceOn('::1', port))

/** This port, or the next one that is free. */
export async function freePort(wanted) {
  let port = Number(wanted)
  if (!isPort(port)) port = USUAL
  while (await hindranceAt(port)) port = port < 65535 ? port + 1 : USUAL
  return port
}

const isPort = (port) => Number.isInteger(port) && port > 0 && port < 65536

/** The port that people have asked for. Where nobody can listen there, the command ends. */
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
