import { RequestError } from '@/Core/Network/errors'
import { recordOrEmpty } from '@/Core/parsers'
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
  receivedCount: number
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
  const { status, text: body } = await send({
    method: 'GET',
    url: `${settings.gifUrl}/v1/gifs/${request}&limit=${GIFS_PER_PAGE}&offset=${offset}`,
    signal,
  })
  if (status >= 400) throw new RequestError('The GIF service refused.', status)
  return parsePage(JSON.parse(body))
}

function parsePage(response: unknown): GifPage {
  const { data, pagination } = isRecord(response) ? response : ({} as AnyRecord)
  const records = Array.isArray(data) ? data : []
  return {
    gifs: records.filter(isRecord).flatMap(parseGif),
    receivedCount: records.length,
    total: (isRecord(pagination) && Number(pagination.total_count)) || 0,
  }
}

/** Returns a list for `flatMap`: empty if the GIF has no URL. */
function parseGif({ id, title, images }: AnyRecord): Gif[] {
  const versions = recordOrEmpty(images)
  const findUrl = (...names: string[]) => {
    for (const name of names) {
      const version = versions[name]
      if (isRecord(version) && version.url && typeof version.url === 'string') return version.url
    }
  }
  const smallUrl = findUrl('fixed_height_small', 'downsized_small')
  const url = findUrl('fixed_height', 'downsized') ?? smallUrl
  return url
    ? [{ id: String(id ?? url), title: String(title ?? ''), url, preview: smallUrl ?? url }]
    : []
}
