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
  /**
   * Like `now`, but with the person's own reaction even while they act as a page: post records
   * never hold a page's reaction.
   */
  asPerson: Engagement
  /** Sets the viewer's reaction; `null` removes it. Never rejects: a failure only undoes it. */
  chooseReaction(kind: string | null): Promise<void>
  toggleLike(): Promise<void>
  /** Resolves to whether the viewer now follows the author; `undefined` if the change failed. */
  toggleFollow(): Promise<boolean | undefined>
  /** Rejects if the change fails, unless the reason is that the post is no longer available. */
  toggleVote(): Promise<void>
  /** Rejects if the change fails. */
  togglePin(): Promise<void>
  showViews(viewCount: number): void
}

interface Options {
  callbacks?: PostCallbacks
  /** If set, reactions go to this photo or video of the post instead of the whole post. */
  mediaId?: Id
  /** The profile that reacts; by default the viewer's own. */
  actor?: Actor
}

/**
 * A card's state of reactions, votes, following and the like. Changes are shown at once and undone
 * if they fail. The state also follows the list whenever the post's record changes there.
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
    // With callbacks the list updates its record of the post, which then updates the card.
    if (!callbacks) show(shown)
    else if (mediaId) callbacks.onPhotoLikeSuccess?.(key, mediaId, toRecord(shown))
    else callbacks.onLikeSuccess?.(key, toRecord(shown))
  }

  const chooseReaction = async (kind: string | null) => {
    const { liked, likeCount, reactionType, reactionCounts } = now
    if (!mayComment(actor)) return
    // Sending the same reaction to a photo again would remove it.
    if (mediaId && liked && kind === reactionType) return
    const before: ReactionState = { liked, likeCount, reactionType, reactionCounts }
    const sendReaction = mediaId
      ? () => likeMedia(mediaId, { next: kind, current: reactionType }, pageId)
      : () => likePost(post.id, kind, pageId, post.postDetails)
    const after = withReaction(before, kind)
    await optimisticUpdate({
      key: `reaction ${subject} ${pageId ?? ''}`,
      before,
      after,
      show: showReaction,
      async send() {
        const counted = number((await sendReaction()).likeCount)
        // Posts do not say how a page has reacted, so `after` may have a wrong count: take the
        // server's.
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
