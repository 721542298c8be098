import { readField, textOrEmpty } from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import { currentUserId } from '@/Core/Session/currentUserId'
import { isSameText } from '@/Services/idempotentCreate'
import { POST_PATHS } from '@/Services/Posts/reading/postFields'
import type { BackendPost } from '@/Services/Posts/reading/records'
import { fetchPagePosts, fetchUserPosts } from './fetchPosts'

const LATEST = { limit: 10 }

/** The latest posts of the person or their page, to check whether a new one was created. */
export async function fetchLatestPosts(pageId?: string): Promise<BackendPost[]> {
  const response = pageId
    ? await fetchPagePosts(pageId, LATEST)
    : await fetchUserPosts(currentUserId(), LATEST)
  return response.filter(isRecord)
}

export const hasText = (post: BackendPost, text = ''): boolean =>
  isSameText(textOrEmpty(post.content), text)

export const isShare = (post: BackendPost): boolean =>
  Boolean(readField(post, POST_PATHS.sharedPost))
