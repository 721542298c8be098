import type { IncomingHttpHeaders } from 'node:http'

const ownFile = /^\/(media|landing|uploads)\/\S+$/

export const originOf = (headers: IncomingHttpHeaders) => `http://${headers.host ?? 'localhost'}`

/**
 * Files are kept as "/media/…". Whoever asks gets them on the host that they asked, so this turns
 * a reply into text with such addresses completed.
 */
export const writeReply = (reply: unknown, origin: string): string =>
  JSON.stringify(reply, (_name, value) =>
    typeof value === 'string' && ownFile.test(value) ? origin + value : value,
  )

/** The address of an own file as it is kept. Foreign addresses stay what they are. */
export function keptAddress(address: string): string {
  if (!URL.canParse(address)) return address
  const { pathname, protocol } = new URL(address)
  return /^https?:$/.test(protocol) && ownFile.test(pathname) ? pathname : address
}
