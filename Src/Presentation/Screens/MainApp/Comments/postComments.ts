import { nameOnSide } from '@/Core/ActiveProfile/actor'
import { isNotFound, isRefusal } from '@/Core/Network'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { currentToken } from '@/Core/Session/token'
import type { Id } from '@/Core/types'
import { isOutdated } from '@/Presentation/Loading/pagedRows'
import { withReaction } from '@/Presentation/Post/Engagement/engagement'
import { hasPostGone } from '@/Presentation/Post/Engagement/loadPost'
import { type CommentAuthor, isTempId, type PostComment } from '@/Services/Comments/comment'
import { createComment, deleteComment, toggleLikeComment } from '@/Services/Comments/commentCalls'
import { type CommentReaction, reactionOf, withReplies } from '@/Services/Comments/commentEvents'
import { onLiveComments } from '@/Services/Comments/liveComments'
import { normalizeCommentReactionCounts } from '@/Services/Comments/reactionCounts'
import { createOptimisticComment, findAgain } from '@/Services/Comments/thread'
import { emptyIfNotFound } from '@/Services/emptyIfNotFound'
import { optimisticUpdate } from '@/Services/optimisticUpdate'
import { normalizeReactionType } from '@/Services/Posts/reading/reactions'
import { onConnected } from '@/Services/Realtime/realtime'
import { createCommentList } from './commentList'
import { type CommentDrafts, draftsAt } from './drafts'

/** When to refetch after sending: the server may list a new comment with a delay. */
const LOOKS_MS = [900, 2200, 4500]

/**
 * Cached comments by post and actor: of the post opened last, and of posts with a comment that is
 * in flight or not yet in the server's list.
 */
const known = new Map<string, PostComments>()
onSignOut('clear', () => known.clear())

/**
 * The comments of a post, for the person or the page that they act as. A comment in flight when the
 * sheet closes is still shown when it opens again.
 */
export function commentsOn(postId: string, pageId?: Id): PostComments {
  const place = nameOnSide(postId, { pageId })
  for (const [other, { isAwaited }] of known) if (!isAwaited()) known.delete(other)
  const comments = known.get(place) ?? createPostComments(postId, pageId, draftsAt(place))
  known.set(place, comments)
  return comments
}

/** The comments of one post, with live updates and the viewer's own changes. */
function createPostComments(postId: string, pageId: Id | undefined, drafts: CommentDrafts) {
  const { list, source, dispatch, rows, find, isDeleted, hasArrived, answeredBy, refetch } =
    createCommentList(postId, pageId, drafts)
  const refetchQuietly = (answered?: string) => refetch(answered).catch(() => {})
  let sheets = 0
  let looks: ReturnType<typeof setTimeout>[] = []

  /** Refetches a few times, as long as the server does not list the new comment. */
  function scheduleCommentReloads(key: string) {
    stopLooking()
    looks = LOOKS_MS.map((ms) =>
      setTimeout(() => {
        const comment = find(key)
        if (sheets && comment && (comment.standing || isTempId(key))) void refetchQuietly()
      }, ms),
    )
  }
  function stopLooking() {
    for (const look of looks) clearTimeout(look)
  }

  /**
   * After a failed send: whether the server has the comment after all, as when only the response
   * was lost. Sending it again would duplicate it.
   */
  async function isThere({ key, parentId }: PostComment, error: unknown): Promise<boolean> {
    if (!hasArrived(key) && !isRefusal(error)) await refetchQuietly(parentId)
    return hasArrived(key)
  }

  /**
   * Sends the draft in the field as `author`. After a failure the comment becomes a draft again,
   * and the call rejects, unless the person has already been told why.
   */
  async function send(author: CommentAuthor) {
    const draft = drafts.read().written
    if (draft.sentAt) {
      // The last try may have arrived: then the refetch drops this draft.
      await refetch(answeredBy(draft)).catch(emptyIfNotFound)
      if (drafts.read().written !== draft) return
    }
    const written = drafts.send()
    const { text, gif } = written
    const parentId = answeredBy(written)
    const entry = createOptimisticComment({ text, gif, parentId, author })
    const session = sessionNumber()
    dispatch({ type: 'written', comment: entry })
    try {
      const stored = await createComment(postId, { text, gif, parentId }, pageId)
      if (stored) {
        const { key, id } = stored
        const known = find(key)
        // A response without the author's name holds little more than ids: keep the shown content.
        const shown = stored.author.name ? stored : (known ?? { ...entry, key, id })
        const standing = known ? known.standing : 'unlisted'
        const comment: PostComment = { ...shown, parentId, standing }
        dispatch({ type: 'stored', comment, sendingKey: entry.key })
      } else if (find(entry.key)) void refetchQuietly()
      scheduleCommentReloads(stored?.key ?? entry.key)
    } catch (error) {
      const isArrived = session === sessionNumber() && (await isThere(entry, error))
      // The stored draft waits for the same person to sign in again.
      if (session !== sessionNumber()) return
      if (!isArrived) {
        dispatch({ type: 'returned', key: entry.key })
        drafts.comesBack(written, isRefusal(error))
        if (!(await hasLostItsPlace(parentId, error))) throw error
        return
      }
    }
    drafts.arrived(written)
  }

  /**
   * Whether sending failed because the post or the parent comment is gone, and the person has
   * already been told so.
   */
  async function hasLostItsPlace(parentId: string | undefined, error: unknown): Promise<boolean> {
    if (await hasPostGone(postId, error)) {
      await list.refresh()
      return true
    }
    if (!parentId || !isNotFound(error)) return false
    dispatch({ type: 'deleted', id: parentId })
    drafts.loseAnswered(parentId)
    return sheets > 0
  }

  /** Removes the user's own comment at once, and restores it if deleting it fails. */
  async function deleteOwnComment(inMenu: PostComment) {
    // Deleted elsewhere already, perhaps while this phone asked for confirmation.
    if (isDeleted(inMenu.key)) return
    const before = rows()
    // The current version: it may have a permanent id or new replies since its menu was opened.
    const comment = findAgain(before, inMenu) ?? inMenu
    const { key } = comment
    dispatch({ type: 'deleted', id: key })
    try {
      await deleteComment(key)
      drafts.loseAnswered(key)
    } catch (error) {
      dispatch({ type: 'kept', comment, before })
      // Unless the server refused, the comment may be deleted after all: check the list.
      if (!isRefusal(error)) await refetchQuietly()
      if (isRefusal(error) || find(key)) throw error
      dispatch({ type: 'missed', comment })
    }
  }

  /** Sets the viewer's reaction, or removes it (`null`). A failure restores the server's state. */
  async function react({ key }: PostComment, kind: string | null) {
    const comment = find(key)
    if (!comment || !currentToken()) return
    const before = reactionOf(comment)
    if (kind === before.reactionType) return
    const after = withReaction(before, kind)
    await optimisticUpdate({
      key: `comment ${key}`,
      before,
      after,
      show: (reaction) => dispatch({ type: 'reacted', key, reaction }),
      async send() {
        const reaction = { next: kind, current: before.reactionType }
        return reactionIn(await toggleLikeComment(key, reaction, pageId), kind, after)
      },
    }).catch(() => refetchQuietly())
  }

  /** Applies live changes while the comments are shown. Returns the function that stops it. */
  function follow(): () => void {
    const ends = [
      onLiveComments(postId, (event) => {
        dispatch(event)
        if (event.type === 'deleted') drafts.loseAnswered(event.id)
      }),
      onConnected(() => {
        if (isOutdated(list.read())) void list.refresh()
        else if (list.read().phase !== 'loading') void refetchQuietly()
      }),
    ]
    return () => {
      stopLooking()
      for (const end of ends) end()
    }
  }

  return {
    list,
    drafts,
    /** Loads the comments for a sheet. Returns the function to call when the sheet closes. */
    open() {
      sheets += 1
      list.open('comments', source)
      return () => {
        sheets -= 1
        if (!sheets) list.close()
      }
    },
    isShown: () => sheets > 0,
    /** Whether a comment is in flight, or not yet in the server's list. */
    isAwaited: () =>
      drafts.areUnderWay() || withReplies(rows()).some(({ standing }) => standing !== undefined),
    follow,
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
function reactionIn(
  held: Awaited<ReturnType<typeof toggleLikeComment>>,
  kind: string | null,
  after: CommentReaction,
): CommentReaction | undefined {
  if (typeof held.liked !== 'boolean') return undefined
  const counts = normalizeCommentReactionCounts(held)
  const reactionCounts = counts.length ? counts : after.reactionCounts
  return {
    liked: held.liked,
    reactionType: held.liked ? (normalizeReactionType(held.reactionType) ?? kind) : null,
    reactionCounts,
    likeCount:
      typeof held.likeCount === 'number'
        ? held.likeCount
        : reactionCounts.reduce((sum, { count }) => sum + count, 0),
  }
}
