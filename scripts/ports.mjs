import { createServer } from 'node:net'

const isFreeOn = (host, port) =>
  new Promise((resolve) => {
    const server = createServer()
    server.on('error', ({ code }) => resolve(code !== 'EADDRINUSE'))
    server.listen({ host, port }, () => server.close(() => resolve(true)))
  })

/** Whether "localhost" leads to nobody else there: a browser tries both kinds of address. */
export const isFree = async (port) =>
  (await isFreeOn('127.0.0.1', port)) && (await isFreeOn('::1', port))

/** This port, or the next one that is free. */
export async function freePort(wanted) {
  let port = Number(wanted)
  while (!(await isFree(port))) port++
  return port
}
