import { actorKey } from '@/Core/ActiveProfile/actor'
import { isFinalRefusal, isNotFound } from '@/Core/Network'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { currentToken } from '@/Core/Session/token'
import type { Id } from '@/Core/types'
import { isOutdated } from '@/Presentation/Loading/pagedRows'
import { applyReaction } from '@/Presentation/Post/Engagement/engagement'
import { handleMissingPost } from '@/Presentation/Post/Engagement/loadPost'
import { type CommentAuthor, isTempId, type PostComment } from '@/Services/Comments/comment'
import { createComment, deleteComment, toggleLikeComment } from '@/Services/Comments/commentCalls'
import {
  type CommentReaction,
  flattenReplies,
  pickReaction,
} from '@/Services/Comments/commentEvents'
import { onLiveComments } from '@/Services/Comments/liveComments'
import { normalizeCommentReactionCounts } from '@/Services/Comments/reactionCounts'
import { createOptimisticComment, findSelectedComment } from '@/Services/Comments/thread'
import { emptyIfNotFound } from '@/Services/emptyIfNotFound'
import { optimisticUpdate } from '@/Services/optimisticUpdate'
import { normalizeReactionType } from '@/Services/Posts/reading/reactions'
import { onConnected } from '@/Services/Realtime/realtime'
import { createCommentList } from './commentList'
import { type CommentDrafts, createCommentDrafts } from './drafts'

/** When to refetch after sending: the server may list a new comment with a delay. */
const REFETCH_DELAYS_MS = [900, 2200, 4500]

/**
 * Cached comments by post and actor: of the post opened last, and of posts with a comment that is
 * in flight or not yet in the server's list.
 */
const openedComments = new Map<string, PostComments>()
onSignOut('clear', () => openedComments.clear())

/**
 * The comments of a post, for the person or the page that they act as. Forgets those of other
 * posts, except posts with a comment that is still on its way.
 */
export function getPostComments(postId: string, pageId?: Id): PostComments {
  const key = actorKey(postId, { pageId })
  for (const [openedKey, { isPending }] of openedComments)
    if (!isPending()) openedComments.delete(openedKey)
  const comments =
    openedComments.get(key) ?? createPostComments(postId, pageId, createCommentDrafts(key))
  openedComments.set(key, comments)
  return comments
}

/** The comments of one post, with live updates and the viewer's own changes. */
function createPostComments(postId: string, pageId: Id | undefined, drafts: CommentDrafts) {
  const {
    list,
    source,
    dispatch,
    rows,
    findComment,
    isDeleted,
    isPlaceholderReplaced,
    parentIdOf,
    refetch,
  } = createCommentList(postId, pageId, drafts)
  const refetchQuietly = (repliedToId?: string) => refetch(repliedToId).catch(() => {})
  let openSheetCount = 0
  let refetchTimers: ReturnType<typeof setTimeout>[] = []

  /** Refetches a few times, as long as the server does not list the new comment. */
  function scheduleCommentReloads(key: string) {
    cancelRefetches()
    refetchTimers = REFETCH_DELAYS_MS.map((ms) =>
      setTimeout(() => {
        const comment = findComment(key)
        if (openSheetCount && comment && (comment.standing || isTempId(key))) void refetchQuietly()
      }, ms),
    )
  }
  function cancelRefetches() {
    for (const timer of refetchTimers) clearTimeout(timer)
  }

  /**
   * After a failed send: whether the server has the comment after all, as when only the response
   * was lost. Sending it again would duplicate it.
   */
  async function hasReachedServer(
    { key, parentId }: PostComment,
    error: unknown,
  ): Promise<boolean> {
    if (!isPlaceholderReplaced(key) && !isFinalRefusal(error)) await refetchQuietly(parentId)
    return isPlaceholderReplaced(key)
  }

  /**
   * Sends the draft in the field as `author`. After a failure the comment becomes a draft again,
   * and the call rejects, unless the person has already been told why.
   */
  async function send(author: CommentAuthor) {
    const draft = drafts.read().inField
    if (draft.sentAt) {
      // The last try may have arrived: then the refetch drops this draft.
      await refetch(parentIdOf(draft)).catch(emptyIfNotFound)
      if (drafts.read().inField !== draft) return
    }
    const sentDraft = drafts.startSending()
    const { text, gif } = sentDraft
    const parentId = parentIdOf(sentDraft)
    const placeholder = createOptimisticComment({ text, gif, parentId, author })
    const session = sessionNumber()
    dispatch({ type: 'written', comment: placeholder })
    try {
      const stored = await createComment(postId, { text, gif, parentId }, pageId)
      if (stored) {
        const { key, id } = stored
        const shownComment = findComment(key)
        // A response without the author's name holds little more than ids: keep the shown content.
        const content = stored.author.name ? stored : (shownComment ?? { ...placeholder, key, id })
        const standing = shownComment ? shownComment.standing : 'unlisted'
        const comment: PostComment = { ...content, parentId, standing }
        dispatch({ type: 'stored', comment, sendingKey: placeholder.key })
      } else if (findComment(placeholder.key)) void refetchQuietly()
      scheduleCommentReloads(stored?.key ?? placeholder.key)
    } catch (error) {
      const isOnServer = session === sessionNumber() && (await hasReachedServer(placeholder, error))
      // The stored draft waits for the same person to sign in again.
      if (session !== sessionNumber()) return
      if (!isOnServer) {
        dispatch({ type: 'returned', key: placeholder.key })
        drafts.restore(sentDraft, isFinalRefusal(error))
        if (!(await explainIfGone(parentId, error))) throw error
        return
      }
    }
    drafts.confirmSent(sentDraft)
  }

  /**
   * After a failed send: if the post or the parent comment is gone, updates the list. Returns
   * whether the person has been told so.
   */
  async function explainIfGone(parentId: string | undefined, error: unknown): Promise<boolean> {
    if (await handleMissingPost(postId, error)) {
      await list.refresh()
      return true
    }
    if (!parentId || !isNotFound(error)) return false
    dispatch({ type: 'deleted', id: parentId })
    drafts.detachReplies(parentId)
    // An open sheet says that the comment to reply to is gone.
    return openSheetCount > 0
  }

  /** Removes the user's own comment at once, and restores it if deleting it fails. */
  async function deleteOwnComment(menuComment: PostComment) {
    // Deleted elsewhere already, perhaps while this phone asked for confirmation.
    if (isDeleted(menuComment.key)) return
    const previousRows = rows()
    // The current version: it may have a permanent id or new replies since its menu was opened.
    const comment = findSelectedComment(previousRows, menuComment) ?? menuComment
    const { key } = comment
    dispatch({ type: 'deleted', id: key })
    try {
      await deleteComment(key)
      drafts.detachReplies(key)
    } catch (error) {
      dispatch({ type: 'kept', comment, previousRows })
      // Unless the server refused, the comment may be deleted after all: check the list.
      if (!isFinalRefusal(error)) await refetchQuietly()
      if (isFinalRefusal(error) || findComment(key)) throw error
      // It is gone after all: correct the comment count.
      dispatch({ type: 'missed', comment })
    }
  }

  /** Sets the viewer's reaction, or removes it (`null`). A failure restores the server's state. */
  async function react({ key }: PostComment, kind: string | null) {
    const comment = findComment(key)
    if (!comment || !currentToken()) return
    const before = pickReaction(comment)
    if (kind === before.reactionType) return
    const after = applyReaction(before, kind)
    await optimisticUpdate({
      key: `comment ${key}`,
      before,
      after,
      show: (reaction) => dispatch({ type: 'reacted', key, reaction }),
      async send() {
        const reaction = { next: kind, current: before.reactionType }
        return readReaction(await toggleLikeComment(key, reaction, pageId), kind, after)
      },
    }).catch(() => refetchQuietly())
  }

  /** Applies live changes while the comments are shown. Returns the function that stops it. */
  function startLiveUpdates(): () => void {
    const unsubscribers = [
      onLiveComments(postId, (event) => {
        dispatch(event)
        if (event.type === 'deleted') drafts.detachReplies(event.id)
      }),
      onConnected(() => {
        if (isOutdated(list.getState())) void list.refresh()
        else if (list.getState().phase !== 'loading') void refetchQuietly()
      }),
    ]
    return () => {
      cancelRefetches()
      for (const unsubscribe of unsubscribers) unsubscribe()
    }
  }

  return {
    list,
    drafts,
    /** Loads the comments for a sheet. Returns the function to call when the sheet closes. */
    open() {
      openSheetCount += 1
      list.open('comments', source)
      return () => {
        openSheetCount -= 1
        if (!openSheetCount) list.close()
      }
    },
    isShown: () => openSheetCount > 0,
    /** Whether a comment is in flight, or not yet in the server's list. */
    isPending: () =>
      drafts.hasInFlight() || flattenReplies(rows()).some(({ standing }) => standing !== undefined),
    startLiveUpdates,
    send,
    deleteOwnComment,
    react,
  }
}

type PostComments = ReturnType<typeof createPostComments>

/**
 * The viewer's reaction and the counts in the server's response; `undefined` if it has none. `kind`
 * and `after`, the optimistic state, fill in what the response lacks.
 */
function readReaction(
  response: Awaited<ReturnType<typeof toggleLikeComment>>,
  kind: string | null,
  after: CommentReaction,
): CommentReaction | undefined {
  if (typeof response.liked !== 'boolean') return undefined
  const counts = normalizeCommentReactionCounts(response)
  const reactionCounts = counts.length ? counts : after.reactionCounts
  return {
    liked: response.liked,
    reactionType: response.liked ? (normalizeReactionType(response.reactionType) ?? kind) : null,
    reactionCounts,
    likeCount:
      typeof response.likeCount === 'number'
        ? response.likeCount
        : reactionCounts.reduce((sum, { count }) => sum + count, 0),
  }
}
