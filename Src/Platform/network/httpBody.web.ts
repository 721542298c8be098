import { fileBlob } from '../files/files.web'
import type { PrepareBody } from './httpBody.types'

export const prepareBody: PrepareBody = async (body) => {
  if (body === undefined) return { body: null }
  if (typeof body === 'string' || body instanceof FormData) return { body }
  const blob = fileBlob(body.fileUrl)
  if (!blob) throw new Error('The file is no longer there.')
  return { body: blob.slice(body.offset, body.offset + body.length) }
}

/** `false` for headers that browsers set themselves: they log an error if a script tries to. */
export function maySetHeader(name: string): boolean {
  return !/^(connection|user-agent)$/i.test(name)
}
