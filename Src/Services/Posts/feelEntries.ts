import { resolveImageUrl } from '@/Core/Network/addresses'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { normalizeBackendTimestamp } from './postAge'
import { pickAuthorIdentity } from './postAuthor'
import { FEEL, POST } from './postFields'
import { addressAt, feelsOf, mediaOf } from './postMedia'
import { toFeedMusic } from './postMusic'
import { parseBackgroundPostText } from './postTemplate'
import { first, numberOf, readMaxCount, textOf } from './reading'
import type { FeedUserDetails, FeelEntry, FeelsData, SponsoredMeta } from './records'

/** The author as a record holds it, else as the server names one. */
function normalizeFeelUserDetails(entry: AnyRecord): FeedUserDetails {
  const given = entry.userDetails
  if (!isRecord(given)) return pickAuthorIdentity(entry)
  return {
    ...given,
    name: textOf(given.name).trim() || 'Unknown',
    image: resolveImageUrl(given.image),
    userId: first(given, FEEL.authorId),
  }
}

function toFeelEntry(
  source: AnyRecord,
  own: Pick<FeelEntry, 'id' | 'video' | 'thumbnail'>,
): FeelEntry {
  const likes = readMaxCount(source, POST.likes)
  const views = numberOf(first(source, FEEL.views)) || 0
  const text = first(source, FEEL.text)
  return {
    ...own,
    postDate: normalizeBackendTimestamp(first(source, FEEL.createdAt)),
    userDetails: normalizeFeelUserDetails(source),
    music: toFeedMusic(source.music),
    likeCount: String(likes),
    commentCount: String(readMaxCount(source, POST.comments)),
    viewCount: String(Math.max(views, likes)),
    postDetails: parseBackgroundPostText(text) ?? textOf(text),
    is_following: Boolean(first(source, POST.isFollowing)),
    is_liked: Boolean(source.is_liked),
    isSponsored: Boolean(source.isSponsored),
    sponsoredMeta: source.sponsoredMeta as SponsoredMeta | undefined,
  }
}

const recordsIn = (list: unknown): AnyRecord[] => (Array.isArray(list) ? list.filter(isRecord) : [])

/** Short videos from posts, be they the server's or the app's records. Others are left out. */
export const mapFeedPostsToFeels = (posts: unknown): FeelEntry[] =>
  recordsIn(posts).flatMap((post) => {
    const feels = (post.feelsData as FeelsData | undefined) ?? feelsOf(post, mediaOf(post))
    const video = feels?.videoUrl || addressAt(post, POST.mediaUrl)
    const thumbnail = feels?.videoThumbnail || addressAt(post, POST.thumbnail) || undefined
    return video ? toFeelEntry(post, { video, thumbnail, id: first<Id>(post, FEEL.postId) }) : []
  })

/** Short videos from the cache, from the server or from posts: whatever the list holds. */
export function normalizeFeelsCacheEntries(list: unknown): FeelEntry[] {
  const stored = recordsIn(list).flatMap((entry) => {
    const video = textOf(entry.video).trim()
    const thumbnail = textOf(entry.thumbnail).trim() || undefined
    return video
      ? toFeelEntry(entry, { video, thumbnail, id: first<Id>(entry, FEEL.storedId) })
      : []
  })
  return stored.length ? stored : mapFeedPostsToFeels(list)
}
