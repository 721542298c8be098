import { first, textOf } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { ownId } from '@/Core/Session/ownId'
import { sameText } from '@/Services/idempotentCreate'
import { POST } from '@/Services/Posts/reading/postFields'
import type { BackendPost } from '@/Services/Posts/reading/records'
import { fetchPagePosts, fetchUserPosts } from './fetchPosts'

const LATEST = { limit: 10 }

/** The latest posts of the person or their page, to check whether a new one was created. */
export async function latestPosts(pageId?: string): Promise<BackendPost[]> {
  const response = pageId
    ? await fetchPagePosts(pageId, LATEST)
    : await fetchUserPosts(ownId(), LATEST)
  return response.filter(isRecord)
}

export const says = (post: BackendPost, text = ''): boolean => sameText(textOf(post.content), text)

export const sharesPost = (post: BackendPost): boolean => Boolean(first(post, POST.sharedPost))
