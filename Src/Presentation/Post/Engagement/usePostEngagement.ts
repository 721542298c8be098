import { useState } from 'react'
import type { Actor } from '@/Core/ActiveProfile/ActiveProfile'
import { parseNumber } from '@/Core/parsers'
import type { Id } from '@/Core/types'
import type { PostCallbacks } from '@/Presentation/Post/Card/post.types'
import { mayCommentOrReact, requireSignIn } from '@/Presentation/Relations/guardedActions'
import { setContestPostVote } from '@/Services/Contests/vote'
import { optimisticUpdate } from '@/Services/optimisticUpdate'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { storePageReaction, usePageReaction } from '@/Services/Posts/sending/pageReactions'
import { likeMedia, likePost, updatePost } from '@/Services/Posts/sending/postActions'
import { changeRelation } from '@/Services/Relations/changeRelation'
import { getRelation, relationTargetOf } from '@/Services/Relations/relations'
import {
  applyReaction,
  DEFAULT_REACTION,
  type Engagement,
  flipVote,
  mergeListChanges,
  type ReactionState,
  readEngagement,
  toPostFields,
} from './engagement'
import { handleMissingPost } from './loadPost'

export interface PostEngagement {
  state: Engagement
  /**
   * Like `state`, but with the person's own reaction even while they act as a page: post records
   * never hold a page's reaction.
   */
  personalState: Engagement
  /** Sets the viewer's reaction; `null` removes it. Never rejects: a failure only undoes it. */
  chooseReaction(newType: string | null): Promise<void>
  toggleLike(): Promise<void>
  /** Resolves to whether the viewer now follows the author; `undefined` if the change failed. */
  toggleFollow(): Promise<boolean | undefined>
  /** Rejects if the change fails, unless the reason is that the post is no longer available. */
  toggleVote(): Promise<void>
  /** Rejects if the change fails. */
  togglePin(): Promise<void>
  showViewCount(viewCount: number): void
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
  const [card, setCard] = useState(() => {
    const listState = readEngagement(post)
    return { post, listState, ownState: listState }
  })
  let { ownState: personalState } = card
  if (card.post !== post) {
    const listState = readEngagement(post)
    personalState = mergeListChanges(card.ownState, card.listState, listState)
    setCard({ post, listState, ownState: personalState })
  }
  const updateState = (fields: Partial<Engagement>) =>
    setCard((latest) => ({ ...latest, ownState: { ...latest.ownState, ...fields } }))

  const key = getFeedItemStableKey(post)
  const author = post.userDetails
  const pageId = actor?.pageId
  const reactionTargetId = String(mediaId ?? key)
  const pageReaction = usePageReaction(pageId, reactionTargetId)
  const state =
    pageReaction === undefined
      ? personalState
      : { ...personalState, liked: pageReaction !== null, reactionType: pageReaction }

  const showReaction = (reaction: ReactionState) => {
    // Lists hold only the person's own reaction. That of the page they act as is stored apart.
    let listReaction = reaction
    if (pageId !== undefined) {
      storePageReaction(pageId, reactionTargetId, reaction.reactionType)
      listReaction = {
        ...reaction,
        liked: personalState.liked,
        reactionType: personalState.reactionType,
      }
    }
    // With callbacks the list updates its record of the post, which then updates the card.
    if (!callbacks) updateState(listReaction)
    else if (mediaId) callbacks.onPhotoLikeSuccess?.(key, mediaId, toPostFields(listReaction))
    else callbacks.onLikeSuccess?.(key, toPostFields(listReaction))
  }

  const chooseReaction = async (newType: string | null) => {
    const { liked, likeCount, reactionType, reactionCounts } = state
    if (!mayCommentOrReact(actor)) return
    // Sending the same reaction to a photo again would remove it.
    if (mediaId && liked && newType === reactionType) return
    const before: ReactionState = { liked, likeCount, reactionType, reactionCounts }
    const sendReaction = mediaId
      ? () => likeMedia(mediaId, { next: newType, current: reactionType }, pageId)
      : () => likePost(post.id, newType, pageId, post.postDetails)
    const after = applyReaction(before, newType)
    await optimisticUpdate({
      key: `reaction ${reactionTargetId} ${pageId ?? ''}`,
      before,
      after,
      show: showReaction,
      async send() {
        const serverCount = parseNumber((await sendReaction()).likeCount)
        // Posts do not say how a page has reacted, so `after` may have a wrong count: take the
        // server's.
        return pageId === undefined || serverCount === undefined
          ? undefined
          : { ...after, likeCount: serverCount }
      },
    }).catch((error) => handleMissingPost(key, error))
  }

  const toggleFollow = async () => {
    const target = relationTargetOf(author)
    if (!target) return
    if (!requireSignIn()) return state.following
    const willFollow = !state.following
    // The card's own state counts only if no newer relation is known.
    const relation = getRelation(target, {
      isFollowing: !willFollow,
      friendshipStatus: state.friendship ?? 'none',
    })
    updateState({ following: willFollow })
    const request = changeRelation(target, willFollow ? 'follow' : 'unfollow', {
      ...relation,
      isFollowing: !willFollow,
    })
    const hasSucceeded = await request.then(
      () => true,
      () => false,
    )
    // A failed change has been undone by now.
    const { isFollowing } = getRelation(target, relation)
    updateState({ following: isFollowing })
    return hasSucceeded ? isFollowing : undefined
  }

  const toggleVote = async () => {
    const before = { voted: state.voted, voteCount: state.voteCount }
    const after = flipVote(before)
    await optimisticUpdate({
      key: `vote ${key}`,
      before,
      after,
      show(vote) {
        updateState(vote)
        callbacks?.onVoteSuccess?.(key, vote.voted, vote.voteCount)
      },
      async send() {
        const { voted, voteCount } = await setContestPostVote(post.id, after.voted)
        return { voted: voted ?? after.voted, voteCount: voteCount ?? after.voteCount }
      },
    }).catch(async (error) => {
      if (!(await handleMissingPost(key, error))) throw error
    })
  }

  const togglePin = async () => {
    const after = !state.pinned
    await optimisticUpdate({
      key: `pin ${key}`,
      before: state.pinned,
      after,
      show(pinned) {
        updateState({ pinned })
        callbacks?.onPinStatusChange?.(key, pinned)
      },
      send: async () => void (await updatePost(key, { is_pinned: after })),
    })
  }

  return {
    state,
    personalState,
    chooseReaction,
    toggleLike: () => chooseReaction(state.liked ? null : DEFAULT_REACTION),
    toggleFollow,
    toggleVote,
    togglePin,
    showViewCount: (viewCount) => updateState({ viewCount }),
  }
}
