import type { FeedItem } from '@/Services/Posts/reading/records'

export interface SharedPost {
  postId: string
  postDetails: string
  author: string
  images: string[]
  kind: FeedItem['postTemplateType']
  /** Its picture and text stay covered. */
  isAdult: boolean
}

/** What others get to see of a post: a post that only shares another shows that one's content. */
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
