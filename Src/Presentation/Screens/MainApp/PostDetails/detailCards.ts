import type { Id } from '@/Core/types'
import { photoReactions } from '@/Services/Posts/lists/listChanges'
import type { FeedItem, PostMedia } from '@/Services/Posts/reading/records'

export interface DetailCard {
  key: string
  post: FeedItem
  /** The photo or video that the card shows; `undefined` if the post has only one card. */
  mediaId?: Id
}

const isVideo = ({ media_type }: PostMedia) => media_type?.toUpperCase() === 'VIDEO'

/**
 * The post as if it had only this photo or video. Each has its own reactions, but the comments
 * belong to the whole post.
 */
function postForMedia(post: FeedItem, mediaItem: PostMedia): FeedItem {
  const { media_url: url, id = url, thumbnail_url, caption, meta } = mediaItem
  const mediaPost = {
    ...post,
    ...photoReactions(mediaItem),
    postDetails: caption || post.postDetails,
  }
  if (isVideo(mediaItem) && post.feelsData) {
    const feelsData = { ...post.feelsData, id, videoUrl: url, videoThumbnail: thumbnail_url }
    return { ...mediaPost, images: undefined, feelsData }
  }
  return {
    ...mediaPost,
    postTemplateType: 'default',
    feelsData: undefined,
    images: url ? [url] : [],
    primaryMediaMeta: meta,
  }
}

/** Returns a card for each photo or video. A Flick, or a post without any, has a single card. */
export function detailCardsOf(post: FeedItem): DetailCard[] {
  const { media = [], flickData, postTemplateType } = post
  if (media.length < 2 || flickData || postTemplateType === 'flick') {
    return [{ key: String(post.id), post }]
  }
  return media.map((mediaItem, i) => ({
    key: `${post.id}-${mediaItem.id}-${i}`,
    post: postForMedia(post, mediaItem),
    mediaId: mediaItem.id,
  }))
}
