import { RequestError } from '@/Core/Network/errors'
import { recordIn } from '@/Core/readers'
import { type AnyRecord, isRecord } from '@/Core/records'
import { settings } from '@/Core/settings'
import { send } from '@/Platform/network/http'

export interface Gif {
  id: string
  /** For screen readers; may be empty. */
  title: string
  /** The URL to send in a message or comment, or to use as a cover. */
  url: string
  /** The URL of a small version for lists. */
  preview: string
}

interface GifPage {
  gifs: Gif[]
  /** How many entries the page had, usable or not. */
  received: number
  /** How many there are in all; 0 when the service does not say. */
  total: number
}

export const GIFS_PER_PAGE = 24

/** The GIFs that match the text; without a text the popular ones. */
export async function fetchGifs(
  text: string,
  offset: number,
  signal?: AbortSignal,
): Promise<GifPage> {
  const key = encodeURIComponent(settings.gifKey)
  const request = text
    ? `search?api_key=${key}&q=${encodeURIComponent(text)}`
    : `trending?api_key=${key}`
  const { status, text: reply } = await send({
    method: 'GET',
    address: `${settings.gifUrl}/v1/gifs/${request}&limit=${GIFS_PER_PAGE}&offset=${offset}`,
    signal,
  })
  if (status >= 400) throw new RequestError('The GIF service refused.', status)
  return readPage(JSON.parse(reply))
}

function readPage(reply: unknown): GifPage {
  const { data, pagination } = isRecord(reply) ? reply : ({} as AnyRecord)
  const records = Array.isArray(data) ? data : []
  return {
    gifs: records.filter(isRecord).flatMap(readGif),
    received: records.length,
    total: (isRecord(pagination) && Number(pagination.total_count)) || 0,
  }
}

function readGif({ id, title, images }: AnyRecord): Gif[] {
  const versions = recordIn(images)
  const firstOf = (...names: string[]) => {
    for (const name of names) {
      const version = versions[name]
      if (isRecord(version) && version.url && typeof version.url === 'string') return version.url
    }
  }
  const small = firstOf('fixed_height_small', 'downsized_small')
  const url = firstOf('fixed_height', 'downsized') ?? small
  return url
    ? [{ id: String(id ?? url), title: String(title ?? ''), url, preview: small ?? url }]
    : []
}
