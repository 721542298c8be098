import { first, listIn } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { ownId } from '@/Core/Session/ownId'
import { normalizeBackendTimestamp } from '@/Services/postAge'
import { fetchPagePosts, fetchUserPosts } from './fetchPosts'
import { getFeedItemStableKey } from './mapPost'
import { POST } from './postFields'
import type { BackendPost } from './records'

/** The phone's clock and the server's may differ by so much. */
const CLOCKS_MS = 10 * 60_000
const LATEST = { limit: 10 }

export interface Since {
  sentAt: number
  /** The page that the person acts as. */
  pageId?: string
  /** The keys of those that are known to be others. */
  others: readonly string[]
}

/**
 * The posts among which the new one stands, if the server has made it although its answer got lost.
 * Photos mostly come without a word, so a text alone does not tell one post from the last.
 */
export async function publishedSince({ sentAt, pageId, others }: Since): Promise<BackendPost[]> {
  const sent = pageId ? await fetchPagePosts(pageId, LATEST) : await fetchUserPosts(ownId(), LATEST)
  return listIn(sent)
    .filter(isRecord)
    .filter(
      (post) =>
        Date.parse(normalizeBackendTimestamp(first(post, POST.createdAt))) > sentAt - CLOCKS_MS &&
        !others.includes(getFeedItemStableKey(post)),
    )
}
