import type { Id } from '@/Core/types'
import { photoReactions } from '@/Services/Posts/lists/listChanges'
import type { FeedItem, PostMedia } from '@/Services/Posts/reading/records'

export interface DetailCard {
  key: string
  post: FeedItem
  /** The one photo or video of the post that the card stands for. */
  mediaId?: Id
}

const isVideo = ({ media_type }: PostMedia) => media_type?.toUpperCase() === 'VIDEO'

/** The post as if it held this photo or video only. People react to each, but comment on them all. */
function postOf(post: FeedItem, mediaItem: PostMedia): FeedItem {
  const { media_url: address, id = address, thumbnail_url, caption, meta } = mediaItem
  const own = {
    ...post,
    ...photoReactions(mediaItem),
    postDetails: caption || post.postDetails,
  }
  if (isVideo(mediaItem) && post.feelsData) {
    const feelsData = { ...post.feelsData, id, videoUrl: address, videoThumbnail: thumbnail_url }
    return { ...own, images: undefined, feelsData }
  }
  return {
    ...own,
    postTemplateType: 'default',
    feelsData: undefined,
    images: address ? [address] : [],
    primaryMediaMeta: meta,
  }
}

/** A post with several photos shows each on a card of its own; the two of a Flick belong together. */
export function detailCardsOf(post: FeedItem): DetailCard[] {
  const { media = [], flickData, postTemplateType } = post
  if (media.length < 2 || flickData || postTemplateType === 'flick') {
    return [{ key: String(post.id), post }]
  }
  return media.map((mediaItem, at) => ({
    key: `${post.id}-${mediaItem.id}-${at}`,
    post: postOf(post, mediaItem),
    mediaId: mediaItem.id,
  }))
}
