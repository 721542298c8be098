import { nameOnSide } from '@/Core/ActiveProfile/actor'
import { isRefusal } from '@/Core/Network'
import { first, names, textOf } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { ownId } from '@/Core/Session/ownId'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { currentToken } from '@/Core/Session/token'
import type { Id } from '@/Core/types'
import { createPagedList, type RowSource } from '@/Presentation/Loading/pagedList'
import { withReaction } from '@/Presentation/Post/Engagement/engagement'
import {
  type CommentAuthor,
  isOwnComment,
  type PostComment,
  toComment,
} from '@/Services/Comments/comment'
import {
  COMMENTS_PER_PAGE,
  createComment,
  deleteComment,
  fetchPostComments,
  toggleLikeComment,
} from '@/Services/Comments/commentCalls'
import { normalizeCommentReactionCounts } from '@/Services/Comments/reactionCounts'
import {
  createOptimisticComment,
  findCommentInThread,
  findSending,
  getCommentStableKey,
  insertCommentIntoThread,
  mergeNewest,
  removeCommentFromThread,
  restoreCommentInThread,
  settleComment,
  updateCommentInThread,
} from '@/Services/Comments/thread'
import { changeComments } from '@/Services/Posts/lists/listChanges'
import { changeInLists } from '@/Services/Posts/lists/postLists'
import { normalizeReactionType } from '@/Services/Posts/reading/reactions'
import { joinRoom, onConnected, onEvent } from '@/Services/Realtime/realtime'
import { tryChange } from '@/Services/tryChange'
import { type CommentDrafts, draftsAt } from './drafts'

const EVENT_ID = names('commentPublicId commentId comment_id id')

/** The server may list a new comment a little later than it takes it. */
const LOOKS_MS = [900, 2200, 4500]

/** Clocks are as far apart as this, and the way to the server takes its time. */
const CLOCKS_MS = 10_000

/** Those that were opened last, and those with a comment on its way, by where it is written. */
const known = new Map<string, PostComments>()
onSignOut('clear', () => known.clear())

/**
 * The comments of a post, for the person or for the page that they act as. What is on its way when a
 * sheet closes shows in the next one.
 */
export function commentsOn(postKey: string, pageId?: Id): PostComments {
  const place = nameOnSide(postKey, { pageId })
  for (const [other, comments] of known) if (!comments.isSending()) known.delete(other)
  const comments = known.get(place) ?? createPostComments(postKey, pageId, draftsAt(place))
  known.set(place, comments)
  return comments
}

/** The comments of one post, and all that happens to them while their sheet is open. */
function createPostComments(postKey: string, pageId: Id | undefined, drafts: CommentDrafts) {
  const list = createPagedList<PostComment>()
  /** How many comments are on their way, and how many sheets show them. */
  let sendings = 0
  let sheets = 0
  /** How many comments of the server's list are in the thread: the next page begins after them. */
  let covered = 0
  /** Deleted here, though a list that is on its way may still have them. */
  const deleted = new Set<string>()
  /** Reacted to since the last list was asked for, which knows nothing of it. */
  const reactedTo = new Set<string>()
  let timers: ReturnType<typeof setTimeout>[] = []

  const latestComments = () => list.read().rows

  /** So many more or less: every card of the post counts along. */
  const countComments = (by: number) => changeInLists((posts) => changeComments(posts, postKey, by))

  function change(next: (rows: PostComment[]) => PostComment[]) {
    const before = latestComments().length
    list.change(next)
    covered += latestComments().length - before
  }

  /** A list of the server's, with what was done here since it was asked for. */
  const upToDate = (comments: PostComment[]): PostComment[] =>
    comments
      .filter(({ key }) => !deleted.has(key))
      .map((comment) => {
        const shown =
          reactedTo.has(comment.key) && findCommentInThread(latestComments(), comment.key)
        const replies = upToDate(comment.replies)
        const gone = comment.replies.length - replies.length
        return {
          ...comment,
          replies,
          replyCount: comment.replyCount - gone,
          ...(shown && reactionOf(shown)),
        }
      })

  const source: RowSource<PostComment> = {
    keyOf: getCommentStableKey,
    async load({ page: nth }) {
      const page = nth === 1 ? 1 : Math.floor(covered / COMMENTS_PER_PAGE) + 1
      reactedTo.clear()
      const { comments, received } = await fetchPostComments(postKey, { page, pageId })
      covered = (page - 1) * COMMENTS_PER_PAGE + received
      const rows = upToDate(comments)
      recogniseOwn(rows)
      return {
        rows: nth === 1 ? mergeNewest(latestComments(), rows, true) : rows,
        received,
        hasMore: received >= COMMENTS_PER_PAGE,
      }
    },
    fewest: 5,
    // What was there when the sheet closed over a comment on its way.
    stored: latestComments,
  }

  /** What is on its way, or came back without a clear answer, and stands in a list all the same. */
  function recogniseOwn(listed: PostComment[]) {
    const all = withReplies(listed)
    for (const stored of all) {
      if (findCommentInThread(latestComments(), stored.key)) continue
      const entry = findSending(latestComments(), stored)
      if (entry && isSince(Date.parse(entry.createdAt ?? ''), stored)) take(stored, entry.key)
    }
    drafts.forget(({ text, gif }, sentAt) =>
      all.some(
        (comment) =>
          comment.text === text &&
          comment.picture === gif &&
          isOwnComment(comment, { userId: ownId(), pageId: textOf(pageId) }) &&
          isSince(sentAt, comment),
      ),
    )
  }

  /** Looks at the newest comments again without moving what is read. */
  async function renew() {
    reactedTo.clear()
    const newest = await fetchPostComments(postKey, { page: 1, pageId })
    const isAll = newest.received < COMMENTS_PER_PAGE
    const listed = upToDate(newest.comments)
    recogniseOwn(listed)
    change((rows) => mergeNewest(rows, listed, isAll))
  }
  const renewQuietly = () => renew().catch(() => {})

  /** Until the new comment has been seen in a list of the server's. */
  function scheduleCommentReloads(key: string) {
    stopLooking()
    timers = LOOKS_MS.map((ms) =>
      setTimeout(() => {
        if (sheets && findCommentInThread(latestComments(), key)?.standing) void renewQuietly()
      }, ms),
    )
  }
  function stopLooking() {
    for (const timer of timers) clearTimeout(timer)
  }

  /** A comment that the server has stored: from its answer, from a live event, or found in a list. */
  function take(stored: PostComment, sendingKey?: string) {
    if (deleted.has(stored.key)) return
    if (!findCommentInThread(latestComments(), stored.key)) countComments(1)
    change((rows) =>
      sendingKey ? settleComment(rows, sendingKey, stored) : insertCommentIntoThread(rows, stored),
    )
  }

  /**
   * After a call without an answer: the server may have the comment all the same, and a second one
   * would be there twice. Of an answer to a comment that is not in the thread nothing can be seen.
   */
  async function hasArrived(entry: PostComment, error: unknown): Promise<boolean> {
    const { parentId } = entry
    if (parentId && !findCommentInThread(latestComments(), parentId)) return false
    const isGone = () => !findCommentInThread(latestComments(), entry.key)
    if (isGone()) return true
    if (isRefusal(error)) return false
    await renewQuietly()
    return isGone()
  }

  /**
   * Sends what stands in the field. `author`: the person, or the page that they act as. Raises when the
   * server does not take it; it is a draft again then.
   */
  async function send(author: CommentAuthor) {
    const written = drafts.send()
    const { text, gif, replyTo } = written
    const parentId = replyTo && (replyTo.parentId ?? replyTo.key)
    const entry = createOptimisticComment({ text, gif, parentId, author })
    const session = sessionNumber()
    sendings += 1
    change((rows) => insertCommentIntoThread(rows, entry))
    try {
      // It stands beside the answer that it is for, whose writer the server tells of it.
      const stored = await createComment(postKey, { text, gif, parentId: replyTo?.key }, pageId)
      if (stored) {
        const isHeard = Boolean(findCommentInThread(latestComments(), stored.key))
        take({ ...stored, standing: isHeard ? undefined : 'unlisted' }, entry.key)
      } else void renewQuietly()
      scheduleCommentReloads(stored?.key ?? entry.key)
    } catch (error) {
      const isArrived = session === sessionNumber() && (await hasArrived(entry, error))
      // It waits for the same person to sign in again.
      if (session !== sessionNumber()) return
      if (!isArrived) {
        change((rows) => removeCommentFromThread(rows, entry.key))
        drafts.comesBack(written, isRefusal(error))
        throw error
      }
    } finally {
      sendings -= 1
    }
    drafts.arrived(written)
  }

  /** Takes an own comment out at once, and back when the server refuses. */
  async function deleteOwnComment({ key }: PostComment) {
    // Deleted on another phone, perhaps while this one still asked.
    if (deleted.has(key)) return
    const before = latestComments()
    // As it is now: others may have answered it since its menu was opened.
    const comment = findCommentInThread(before, key)
    const size = comment ? 1 + comment.replyCount : 0
    deleted.add(key)
    change((rows) => removeCommentFromThread(rows, key))
    countComments(-size)
    try {
      await deleteComment(key)
    } catch (error) {
      deleted.delete(key)
      if (comment) change((rows) => restoreCommentInThread(rows, before, comment))
      countComments(size)
      // Without an answer it may be gone all the same.
      if (!isRefusal(error)) await renewQuietly()
      if (isRefusal(error) || findCommentInThread(latestComments(), key)) throw error
      countComments(-size)
    }
  }

  /** Gives a comment a reaction, or none. A refusal puts back what the server holds. */
  async function react({ key }: PostComment, kind: string | null) {
    const comment = findCommentInThread(latestComments(), key)
    if (!comment || !currentToken()) return
    const before = reactionOf(comment)
    if (kind === before.reactionType) return
    const after = withReaction(before, kind)
    await tryChange({
      key: `comment ${key}`,
      before,
      after,
      show(reaction) {
        reactedTo.add(key)
        change((rows) => updateCommentInThread(rows, key, (latest) => ({ ...latest, ...reaction })))
      },
      async send() {
        const reaction = { wanted: kind, held: before.reactionType }
        const held = await toggleLikeComment(key, reaction, pageId)
        if (typeof held.liked !== 'boolean') return undefined
        const told = normalizeCommentReactionCounts(held)
        const reactionCounts = told.length ? told : after.reactionCounts
        return {
          liked: held.liked,
          reactionType: held.liked ? (normalizeReactionType(held.reactionType) ?? kind) : null,
          reactionCounts,
          likeCount:
            typeof held.likeCount === 'number'
              ? held.likeCount
              : reactionCounts.reduce((sum, { count }) => sum + count, 0),
        }
      },
    }).catch(renewQuietly)
  }

  /** Posts have a number and a name, of which an event may give the other one: that says nothing. */
  const isElsewhere = (event: Record<string, unknown>) => {
    const id = textOf(event.post_id)
    return id !== '' && id !== postKey && isNumber(id) === isNumber(postKey)
  }

  function follow(): () => void {
    const hear = (name: string, use: (event: Record<string, unknown>) => void) =>
      onEvent(name, (event) => isRecord(event) && !isElsewhere(event) && use(event))
    const ends = [
      joinRoom({ join: 'join_post', leave: 'leave_post', id: postKey }),
      hear('new_comment', (event) => {
        const stored = toComment(event)
        if (stored) take(stored, findSending(latestComments(), stored)?.key)
      }),
      hear('comment_updated', (event) => {
        const { content } = event
        if (typeof content !== 'string') return
        change((rows) =>
          updateCommentInThread(rows, textOf(first(event, EVENT_ID)), (comment) => ({
            ...comment,
            text: content,
          })),
        )
      }),
      hear('comment_removed', (event) => {
        const gone = findCommentInThread(latestComments(), textOf(first(event, EVENT_ID)))
        if (!gone) return
        deleted.add(gone.key)
        change((rows) => removeCommentFromThread(rows, gone.key))
        countComments(-1 - gone.replyCount)
      }),
      onConnected(() => {
        if (list.read().phase !== 'loading') void renewQuietly()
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
    isSending: () => sendings > 0,
    follow,
    send,
    deleteOwnComment,
    react,
  }
}

/** Somebody may have written the same before. */
const isSince = (sentAt: number, { createdAt }: PostComment) =>
  !(Date.parse(createdAt ?? '') < sentAt - CLOCKS_MS)

const withReplies = (comments: PostComment[]) =>
  comments.flatMap((comment) => [comment, ...comment.replies])

const isNumber = (id: string) => /^\d+$/.test(id)

type PostComments = ReturnType<typeof createPostComments>

const reactionOf = ({ liked, likeCount, reactionType, reactionCounts }: PostComment) => ({
  liked,
  likeCount,
  reactionType,
  reactionCounts,
})
