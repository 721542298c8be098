import { useState } from 'react'
import type { Actor } from '@/Core/ActiveProfile/ActiveProfile'
import { number } from '@/Core/readers'
import type { Id } from '@/Core/types'
import type { PostCallbacks } from '@/Presentation/Post/Card/post.types'
import { mayComment, requireSignIn } from '@/Presentation/Relations/act'
import { setContestPostVote } from '@/Services/Contests/vote'
import { optimisticUpdate } from '@/Services/optimisticUpdate'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { keepPageReaction, usePageReaction } from '@/Services/Posts/sending/pageReactions'
import { likeMedia, likePost, updatePost } from '@/Services/Posts/sending/postActions'
import { changeRelation } from '@/Services/Relations/changeRelation'
import { relationWith, whoIs } from '@/Services/Relations/relations'
import {
  DEFAULT_REACTION,
  type Engagement,
  engagementOf,
  followList,
  type ReactionState,
  toRecord,
  withReaction,
  withVote,
} from './engagement'
import { hasPostGone } from './loadPost'

export interface PostEngagement {
  now: Engagement
  /** The same with the person's own reaction, which is what records hold, also while they act as a page. */
  asPerson: Engagement
  /** Reacts with a kind, or takes the reaction back. Refusals only put things back. */
  chooseReaction(kind: string | null): Promise<void>
  toggleLike(): Promise<void>
  /** Whether the viewer now follows the author; nothing when the server refused. */
  toggleFollow(): Promise<boolean | undefined>
  /** Raises when the server refuses. */
  toggleVote(): Promise<void>
  /** Raises when the server refuses. */
  togglePin(): Promise<void>
  showViews(viewCount: number): void
}

interface Options {
  callbacks?: PostCallbacks
  /** Reactions go to this one photo. */
  mediaId?: Id
  /** In whose name the viewer reacts; their own without it. */
  actor?: Actor
}

/**
 * The card's own copy of what people have done with the post: it changes at the press, goes back
 * when the server refuses, and takes over what the list says whenever the list says something new.
 */
export function usePostEngagement(
  post: FeedItem,
  { callbacks, mediaId, actor }: Options,
): PostEngagement {
  const [held, setHeld] = useState(() => {
    const given = engagementOf(post)
    return { post, given, own: given }
  })
  let { own: asPerson } = held
  if (held.post !== post) {
    const given = engagementOf(post)
    asPerson = followList(held.own, held.given, given)
    setHeld({ post, given, own: asPerson })
  }
  const show = (fields: Partial<Engagement>) =>
    setHeld((latest) => ({ ...latest, own: { ...latest.own, ...fields } }))

  const key = getFeedItemStableKey(post)
  const author = post.userDetails
  const pageId = actor?.pageId
  const subject = String(mediaId ?? key)
  const ofPage = usePageReaction(pageId, subject)
  const now =
    ofPage === undefined ? asPerson : { ...asPerson, liked: ofPage !== null, reactionType: ofPage }

  const showReaction = (reaction: ReactionState) => {
    let shown = reaction
    if (pageId !== undefined) {
      keepPageReaction(pageId, subject, reaction.reactionType)
      shown = { ...reaction, liked: asPerson.liked, reactionType: asPerson.reactionType }
    }
    // A list gives the card its record back, unless it says so already.
    if (!callbacks) show(shown)
    else if (mediaId) callbacks.onPhotoLikeSuccess?.(key, mediaId, toRecord(shown))
    else callbacks.onLikeSuccess?.(key, toRecord(shown))
  }

  const chooseReaction = async (kind: string | null) => {
    const { liked, likeCount, reactionType, reactionCounts } = now
    if (!mayComment(actor)) return
    // To a photo the same kind again would end the reaction.
    if (mediaId && liked && kind === reactionType) return
    const before: ReactionState = { liked, likeCount, reactionType, reactionCounts }
    const sendReaction = mediaId
      ? () => likeMedia(mediaId, { wanted: kind, held: reactionType }, pageId)
      : () => likePost(post.id, kind, pageId, post.postDetails)
    const after = withReaction(before, kind)
    await optimisticUpdate({
      key: `reaction ${subject} ${pageId ?? ''}`,
      before,
      after,
      show: showReaction,
      async send() {
        const counted = number((await sendReaction()).likeCount)
        // The page may have reacted before this phone heard of it, and then it counts already.
        return pageId === undefined || counted === undefined
          ? undefined
          : { ...after, likeCount: counted }
      },
    }).catch((error) => hasPostGone(key, error))
  }

  const toggleFollow = async () => {
    const who = whoIs(author)
    if (!who) return
    if (!requireSignIn()) return now.following
    const wanted = !now.following
    const held = relationWith(who, {
      isFollowing: !wanted,
      friendshipStatus: now.friendship ?? 'none',
    })
    show({ following: wanted })
    const change = changeRelation(who, wanted ? 'follow' : 'unfollow', {
      ...held,
      isFollowing: !wanted,
    })
    const isDone = await change.then(
      () => true,
      () => false,
    )
    const { isFollowing } = relationWith(who, held)
    show({ following: isFollowing })
    return isDone ? isFollowing : undefined
  }

  const toggleVote = async () => {
    const before = { voted: now.voted, voteCount: now.voteCount }
    const after = withVote(before)
    await optimisticUpdate({
      key: `vote ${key}`,
      before,
      after,
      show(vote) {
        show(vote)
        callbacks?.onVoteSuccess?.(key, vote.voted, vote.voteCount)
      },
      async send() {
        const { voted, voteCount } = await setContestPostVote(post.id, after.voted)
        return { voted: voted ?? after.voted, voteCount: voteCount ?? after.voteCount }
      },
    }).catch(async (error) => {
      if (!(await hasPostGone(key, error))) throw error
    })
  }

  const togglePin = async () => {
    const after = !now.pinned
    await optimisticUpdate({
      key: `pin ${key}`,
      before: now.pinned,
      after,
      show(pinned) {
        show({ pinned })
        callbacks?.onPinStatusChange?.(key, pinned)
      },
      send: async () => void (await updatePost(key, { is_pinned: after })),
    })
  }

  return {
    now,
    asPerson,
    chooseReaction,
    toggleLike: () => chooseReaction(now.liked ? null : DEFAULT_REACTION),
    toggleFollow,
    toggleVote,
    togglePin,
    showViews: (viewCount) => show({ viewCount }),
  }
}
