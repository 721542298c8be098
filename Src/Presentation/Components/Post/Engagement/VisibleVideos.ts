import { createContext, use } from 'react'
import type { Id } from '@/Core/types'
import type { FeedItem, SharedPostSummary } from '@/Services/Posts/records'

/** The id of the one video that may play in a list. A list gives none while its screen is away. */
export const VisibleVideosContext = createContext<string | undefined>(undefined)

/** Whether the video with one of these ids is the one that may play. */
export function useMayPlay(...ids: (Id | undefined)[]): boolean {
  const playing = use(VisibleVideosContext)
  return playing !== undefined && ids.some((id) => id !== undefined && String(id) === playing)
}

const videoIn = (post?: FeedItem | SharedPostSummary): Id | undefined =>
  post?.feelsData || post?.postTemplateType === 'feels'
    ? (post.feelsData?.id ?? post.id)
    : undefined

/**
 * The video that may play, from the posts in view in their order. A list where most posts fill the
 * window lets the first one play, the others the last one to have come in.
 */
export function pickVideo(
  inView: readonly FeedItem[],
  which: 'first' | 'last',
): string | undefined {
  const videos = inView
    .map((post) => videoIn(post) ?? videoIn(post.originalPost))
    .filter((id) => id !== undefined)
  const picked = videos.at(which === 'first' ? 0 : -1)
  return picked === undefined ? undefined : String(picked)
}
