/*
 * Turns stored posts into the records that responses contain. `serializePost` joins the post's own
 * fields with those of its author, media, sound and contest, and calls itself for a shared post.
 * Two identities run through it: `viewer`, the person, decides on follows, votes and access, while
 * `viewingActor`, a person or page, decides whose reaction is shown. Access is checked here only
 * for shared posts, so a caller has to settle it for the post it passes.
 */
import type { SponsoredMeta } from '../ads/campaign'
import { commentCount } from '../comments/comments'
import { contestsOf, serializeContestSummary } from '../contests/contests'
import { serializeSound, soundsOf } from '../dodar/sounds'
import { pagesOf } from '../state/pages'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import { relationFields, relationsOf } from '../state/relations'
import type { ServerState } from '../state/serverState'
import { maySeePost } from './access'
import { contestStats } from './contestRanking'
import { hasVideo, type Post, type PostMedia } from './post'
import { postsOf } from './posts'
import { type Actor, personActor } from './reactions'

/**
 * A post by a page gets `page` fields and no `user`, so the person who wrote it for the page is
 * not part of these fields. Without a viewer, no page counts as followed.
 */
function serializeAuthor(state: ServerState, post: Post, viewer: Person | undefined) {
  if (post.page !== undefined) {
    const page = pagesOf(state).pages.get(post.page)
    const { id, page_id, name, username, image, is_verified } = page
    return {
      page_id: id,
      page: { id, page_id, name, username, image, is_verified },
      is_following: viewer !== undefined && page.followers.has(viewer.id),
    }
  }
  const person = peopleOf(state).get(post.author)
  const { id, user_id, name, username, image, is_verified, is_private_profile } = person
  const { is_following, friendship_status } = relationFields(relationsOf(state), viewer, person)
  // `is_following` is given twice, inside `user` and beside it. The outer one is at the same place
  // as for pages.
  return {
    user: {
      id,
      user_id,
      name,
      username,
      image,
      is_verified,
      is_private_profile,
      is_following,
      friendship_status,
    },
    is_following,
  }
}

/**
 * Until the post is ready, the addresses are left out, but size, caption and counts are there
 * already.
 */
const serializeMedia = (media: PostMedia, viewingActor: Actor | undefined, isReady: boolean) => ({
  id: media.id,
  media_type: media.kind,
  ...(isReady && { media_url: media.url, thumbnail_url: media.thumbnailUrl }),
  width: media.width,
  height: media.height,
  caption: media.caption,
  _count: { likes: media.reactions.total(), comments: 0 },
  is_liked: media.reactions.kindBy(viewingActor) !== undefined,
})

/**
 * The vote is that of the person, even if a page is the `viewingActor`. A post without a known
 * contest still gets `vote_count: 0` and its vote state, but no `contest`.
 */
function serializeContestEntry(state: ServerState, post: Post, viewer: Person | undefined) {
  const voteState = { is_contest_voted: viewer !== undefined && post.voters.has(viewer.id) }
  const contest = contestsOf(state).find(post.contest)
  if (!contest) return { vote_count: 0, ...voteState }
  return {
    contestId: contest.id,
    contest: serializeContestSummary(contest),
    ...voteState,
    ...contestStats(state, post),
  }
}

/**
 * A post's record in responses. `viewingActor`: the person or page whose own reaction it
 * contains, by default the viewer.
 */
export function serializePost(
  state: ServerState,
  post: Post,
  viewer: Person | undefined,
  viewingActor: Actor | undefined = viewer && personActor(viewer.id),
): Record<string, unknown> {
  // The status belongs to the whole post: while a video is being processed, the photos beside it
  // have no addresses either.
  const isReady = post.media_processing_status === 'READY'
  // The first video also supplies the addresses at the top level of the record. For posts with
  // photos only, those stay undefined and so are absent from JSON.
  const video = isReady ? post.media.find(({ kind }) => kind === 'VIDEO') : undefined
  // Shown as `original_post` only if the viewer may see it; otherwise the sharing post appears
  // without it. The nested call doesn't pass `viewingActor` on, so the reaction in the shared post
  // is the viewer's own, even when a page is acting. If the shared post shares another one, that
  // is nested in turn.
  const sharedPost = postsOf(state).find(post.sharedPostId)
  const sound = soundsOf(state).find(post.music)
  const ownReaction = post.reactions.kindBy(viewingActor)
  // `type` is the stored type, while `post_type` becomes "FEELS" if `hasVideo` says so. `option`
  // and `layout` carry the same value under two names.
  return {
    id: post.id,
    post_id: post.post_id,
    created_at: post.created_at,
    updated_at: post.updated_at,
    type: post.type,
    post_type: hasVideo(post) ? 'FEELS' : post.type,
    content: post.content,
    option: post.layout,
    layout: post.layout,
    category: post.category,
    categoryMetadata: post.categoryMetadata,
    visibility: post.visibility,
    is_pinned: post.is_pinned,
    is_18_plus: post.is_18_plus,
    ...serializeAuthor(state, post, viewer),
    media: post.media.map((media) => serializeMedia(media, viewingActor, isReady)),
    media_url: video?.url,
    thumbnail_url: video?.thumbnailUrl,
    media_processing_status: post.media_processing_status,
    likes_count: post.reactions.total(),
    comments_count: commentCount(state, post.id),
    shares_count: post.shares,
    view_count: post.views,
    reaction_counts: post.reactions.counts(),
    reaction_type: ownReaction,
    is_liked: ownReaction !== undefined,
    moderation_status: post.moderation_status,
    content_removal_reason: post.content_removal_reason,
    original_post:
      sharedPost && maySeePost(state, viewer, sharedPost)
        ? serializePost(state, sharedPost, viewer)
        : undefined,
    music: sound && serializeSound(state, sound),
    blood_request: post.blood_request,
    product_request: post.product_request,
    ...serializeContestEntry(state, post, viewer),
  }
}

/** A post that is shown as an ad, with the data of its campaign. */
export const serializeSponsoredPost = (
  state: ServerState,
  post: Post,
  viewer: Person | undefined,
  sponsoredMeta: SponsoredMeta,
) => ({ ...serializePost(state, post, viewer), isSponsored: true, sponsoredMeta })
