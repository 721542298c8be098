import { first, listIn, textOf } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { ownId } from '@/Core/Session/ownId'
import { fetchPagePosts, fetchUserPosts } from './fetchPosts'
import { POST } from './postFields'
import type { BackendPost } from './records'

const LATEST = { limit: 10 }

/** What the person, or the page that they act as, has published last: to find a new post among it. */
export async function latestPosts(pageId?: string): Promise<BackendPost[]> {
  const sent = pageId ? await fetchPagePosts(pageId, LATEST) : await fetchUserPosts(ownId(), LATEST)
  return listIn(sent).filter(isRecord)
}

const plain = (text: unknown) => textOf(text).replace(/\r\n?/g, '\n').trim()

/** Forms send other line ends than fields hold. */
export const says = (post: BackendPost, text?: string): boolean =>
  plain(post.content) === plain(text)

export const sharesPost = (post: BackendPost): boolean => Boolean(first(post, POST.sharedPost))
