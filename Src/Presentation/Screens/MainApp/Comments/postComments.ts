import { nameOnSide } from '@/Core/ActiveProfile/actor'
import { isNotFound, isRefusal } from '@/Core/Network'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { currentToken } from '@/Core/Session/token'
import type { Id } from '@/Core/types'
import { isOutdated } from '@/Presentation/Loading/pagedRows'
import { withReaction } from '@/Presentation/Post/Engagement/engagement'
import { hasPostGone } from '@/Presentation/Post/Engagement/loadPost'
import { type CommentAuthor, isPassing, type PostComment } from '@/Services/Comments/comment'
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

/** The server may list a new comment a little later than it takes it. */
const LOOKS_MS = [900, 2200, 4500]

/** Those that were opened last, and those that await a comment, by where it is written. */
const known = new Map<string, PostComments>()
onSignOut('clear', () => known.clear())

/**
 * The comments of a post, for the person or for the page that they act as. What is on its way when a
 * sheet closes shows in the next one.
 */
export function commentsOn(postId: string, pageId?: Id): PostComments {
  const place = nameOnSide(postId, { pageId })
  for (const [other, { isAwaited }] of known) if (!isAwaited()) known.delete(other)
  const comments = known.get(place) ?? createPostComments(postId, pageId, draftsAt(place))
  known.set(place, comments)
  return comments
}

/** The comments of one post, and all that happens to them while their sheet is open. */
function createPostComments(postId: string, pageId: Id | undefined, drafts: CommentDrafts) {
  const { list, source, dispatch, rows, find, isDeleted, hasArrived, answeredBy, refetch } =
    createCommentList(postId, pageId, drafts)
  const refetchQuietly = (answered?: string) => refetch(answered).catch(() => {})
  let sheets = 0
  let looks: ReturnType<typeof setTimeout>[] = []

  /** Until the new comment has been seen in a list of the server's. */
  function scheduleCommentReloads(key: string) {
    stopLooking()
    looks = LOOKS_MS.map((ms) =>
      setTimeout(() => {
        const comment = find(key)
        if (sheets && comment && (comment.standing || isPassing(key))) void refetchQuietly()
      }, ms),
    )
  }
  function stopLooking() {
    for (const look of looks) clearTimeout(look)
  }

  /**
   * After a call without an answer: the server may have the comment all the same, and a second one
   * would be there twice.
   */
  async function isThere({ key, parentId }: PostComment, error: unknown): Promise<boolean> {
    if (!hasArrived(key) && !isRefusal(error)) await refetchQuietly(parentId)
    return hasArrived(key)
  }

  /**
   * Sends what stands in the field. `author`: the person, or the page that they act as. Raises when the
   * server does not take it; it is a draft again then.
   */
  async function send(author: CommentAuthor) {
    const draft = drafts.read().written
    if (draft.sentAt) {
      // What has arrived since is no draft any more.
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
        // An answer that does not name its author has little more than ids to tell.
        const shown = stored.author.name ? stored : (known ?? { ...entry, key, id })
        const standing = known ? known.standing : 'unlisted'
        const comment: PostComment = { ...shown, parentId, standing }
        dispatch({ type: 'stored', comment, sendingKey: entry.key })
      } else if (find(entry.key)) void refetchQuietly()
      scheduleCommentReloads(stored?.key ?? entry.key)
    } catch (error) {
      const isArrived = session === sessionNumber() && (await isThere(entry, error))
      // It waits for the same person to sign in again.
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

  /** Whether the post is gone, or the comment that was to be answered. The sheet says so then. */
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

  /** Takes an own comment out at once, and back when the server refuses. */
  async function deleteOwnComment(inMenu: PostComment) {
    // Deleted on another phone, perhaps while this one still asked.
    if (isDeleted(inMenu.key)) return
    const before = rows()
    // As it is now: it may have another id, or answers, since its menu was opened.
    const comment = findAgain(before, inMenu) ?? inMenu
    const { key } = comment
    dispatch({ type: 'deleted', id: key })
    try {
      await deleteComment(key)
      drafts.loseAnswered(key)
    } catch (error) {
      dispatch({ type: 'kept', comment, before })
      // Without an answer it may be gone all the same.
      if (!isRefusal(error)) await refetchQuietly()
      if (isRefusal(error) || find(key)) throw error
      dispatch({ type: 'missed', comment })
    }
  }

  /** Gives a comment a reaction, or none. A refusal puts back what the server holds. */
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
        const reaction = { wanted: kind, held: before.reactionType }
        return reactionIn(await toggleLikeComment(key, reaction, pageId), kind, after)
      },
    }).catch(() => refetchQuietly())
  }

  /** While somebody looks at them. */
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
    /** Loads the thread for a sheet, until the answer is called. */
    open() {
      sheets += 1
      list.open('comments', source)
      return () => {
        sheets -= 1
        if (!sheets) list.close()
      }
    },
    isShown: () => sheets > 0,
    /** A comment is on its way, or no list has it yet. */
    isAwaited: () =>
      drafts.areUnderWay() || withReplies(rows()).some(({ standing }) => standing !== undefined),
    follow,
    send,
    deleteOwnComment,
    react,
  }
}

type PostComments = ReturnType<typeof createPostComments>

/** What the server made of a reaction; nothing when it does not say. `after`: as it was shown. */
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
