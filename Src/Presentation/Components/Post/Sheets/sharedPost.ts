import type { RouteParams } from '@/Core/Navigation/routes'
import type { FeedItem } from '@/Services/Posts/records'

/** What others get to see of a post: a post that only shares another shows that one's content. */
export function sharedPost(post: FeedItem): RouteParams['SharePostScreen'] & { images: string[] } {
  const { images, feelsData, flickData, originalPost } = post
  const cover = feelsData?.videoThumbnail || flickData?.frontImage
  return {
    postId: String(post.id),
    postDetails: post.postDetails || originalPost?.postDetails || '',
    userDetails: post.userDetails,
    images: images?.length ? images : cover ? [cover] : (originalPost?.images ?? []),
    postTemplateType: post.postTemplateType,
    isAdult: Boolean(post.is_18_plus || originalPost?.is_18_plus),
  }
}
