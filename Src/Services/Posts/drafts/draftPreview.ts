import { serverNow } from '@/Core/Network'
import type { FeedItem, FeedUserDetails } from '@/Services/Posts/reading/records'
import { isColoured, type PostDraft } from './draft'

/** The draft as a post record, to preview it on a post card. */
export function buildPreview(
  draft: PostDraft,
  author: FeedUserDetails,
  now = serverNow(),
): FeedItem {
  const { kind, photos, layout } = draft
  const images = photos.map(({ address, small }) => small ?? address)
  const hasColour = isColoured(draft)
  const createdAt = new Date(now).toISOString()
  return {
    id: 'preview',
    createdAt,
    postTemplateType: hasColour ? 'backgroundPost' : layout,
    postCategory: kind,
    userDetails: author,
    postDetails: kind === 'post' ? draft.text : (draft.details[kind]?.message ?? ''),
    likeCount: '0',
    commentCount: '0',
    shareCount: '0',
    voteCount: '0',
    viewCount: '0',
    images: images.length ? images : undefined,
    backgroundPostData: hasColour ? draft.colours : undefined,
    is_liked: false,
    is_following: false,
  }
}
