import { cacheFeels } from '@/Core/Storage/caches/feels'
import { normalizeFeelsCacheEntries } from '@/Services/Posts/feelEntries'
import { fetchFeelsFeed } from '@/Services/Posts/fetchPosts'

const PREFETCH_LIMIT = 15

export async function prefetchShortVideos(
  token: string,
  isCancelled: () => boolean,
): Promise<void> {
  try {
    const answer = await fetchFeelsFeed({ limit: PREFETCH_LIMIT }, token)
    const entries = normalizeFeelsCacheEntries(answer.responseObject ?? answer)
    if (entries.length && !isCancelled()) cacheFeels(entries)
  } catch {
    // The short-video tab asks again by itself.
  }
}
