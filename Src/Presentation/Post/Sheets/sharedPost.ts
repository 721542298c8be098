import type { FeedItem } from '@/Services/Posts/reading/records'

export interface SharedPost {
  postId: string
  postDetails: string
  author: string
  images: string[]
  kind: FeedItem['postTemplateType']
  /** Adult content: the preview hides its picture and text. */
  isAdult: boolean
}

/**
 * The data for a preview of `post`. If it has no text or pictures of its own, those of the post
 * that it shares are used.
 */
export function sharedPost(post: FeedItem): SharedPost {
  const { images, feelsData, flickData, originalPost } = post
  const cover = feelsData?.videoThumbnail || flickData?.frontImage
  return {
    postId: String(post.id),
    postDetails: post.postDetails || originalPost?.postDetails || '',
    author: post.userDetails.name,
    images: images?.length ? images : cover ? [cover] : (originalPost?.images ?? []),
    kind: post.postTemplateType,
    isAdult: Boolean(post.is_18_plus || originalPost?.is_18_plus),
  }
}
