import { isTempId, type PostComment } from './comment'
import {
  findCommentInThread,
  findPlaceholder,
  insertCommentIntoThread,
  isCreatedSince,
  mergeNewest,
  removeCommentFromThread,
  replacePlaceholder,
  restoreCommentInThread,
  updateCommentInThread,
} from './thread'

/** What this phone knows of the comments under one post. */
export interface CommentThread {
  rows: PostComment[]
  /** How many comments of the server's list are loaded: the next page begins after them. */
  loadedCount: number
  /** How much the post's comment count has changed since its comments were first opened. */
  countChange: number
  /** The ids of deleted comments: a response in flight may still include them. */
  deleted: ReadonlySet<string>
  /** The temporary ids of comments that the server has stored since. */
  settled: ReadonlySet<string>
  /** Comments received since loading, oldest first: a page requested earlier lacks them. */
  newlyReceived: readonly PostComment[]
  reactedTo: readonly string[]
}

export const EMPTY_COMMENTS: CommentThread = {
  rows: [],
  loadedCount: 0,
  countChange: 0,
  deleted: new Set(),
  settled: new Set(),
  newlyReceived: [],
  reactedTo: [],
}

export type CommentReaction = Pick<
  PostComment,
  'liked' | 'likeCount' | 'reactionType' | 'reactionCounts'
>

export type CommentEvent =
  | { type: 'written'; comment: PostComment }
  /** Sending failed: takes the comment out of the thread. */
  | { type: 'returned'; key: string }
  /** The server has stored a comment. `sendingKey`: its temporary key while sending, if known. */
  | { type: 'stored'; comment: PostComment; sendingKey?: string }
  | { type: 'edited'; id: string; text: string }
  | { type: 'deleted'; id: string }
  /** Deleting failed: puts the comment back. `previousRows`: those before the deletion. */
  | { type: 'kept'; comment: PostComment; previousRows: PostComment[] }
  /** After "kept": a reload shows that the comment was deleted after all. Corrects the count. */
  | { type: 'missed'; comment: PostComment }
  | { type: 'reacted'; key: string; reaction: CommentReaction }
  /** A page was loaded: its comments replace their copies that have only a temporary id. */
  | { type: 'listed'; comments: PostComment[]; loadedCount?: number }
  /** The first page was reloaded: merges it into the rows. `isWholeList`: no more pages. */
  | { type: 'newest'; comments: PostComment[]; isWholeList: boolean }

export function applyCommentEvent(thread: CommentThread, event: CommentEvent): CommentThread {
  const { rows, deleted, newlyReceived } = thread
  switch (event.type) {
    case 'written':
      return setRows(thread, insertCommentIntoThread(rows, event.comment))
    case 'returned':
      return setRows(thread, removeCommentFromThread(rows, event.key))
    case 'stored': {
      const { sendingKey } = event
      const sending = sendingKey && findCommentInThread(rows, sendingKey)
      if (isDeleted(thread, event.comment))
        return sending ? setRows(thread, removeCommentFromThread(rows, sending.key)) : thread
      // A live event or a list has already replaced the placeholder. Ignore this copy: it has only
      // a temporary id, so it could show the comment twice.
      if (sendingKey && !sending && isTempId(event.comment.key)) return thread
      const existing = findCommentInThread(rows, event.comment.key)
      const placeholder = sending || (existing ? undefined : findPlaceholder(rows, event.comment))
      // A live event about one's own comment does not mean that the server's lists include it.
      const isUnlisted = !sendingKey && (existing ?? placeholder)?.standing
      const comment: PostComment = isUnlisted
        ? { ...event.comment, standing: 'unlisted' }
        : event.comment
      const isCounted =
        existing ||
        (placeholder && placeholder.standing !== 'sending') ||
        newlyReceived.some(({ key }) => key === comment.key)
      const others = newlyReceived.filter(
        ({ key }) => key !== comment.key && key !== placeholder?.key,
      )
      const next = placeholder
        ? replacePlaceholder(rows, placeholder.key, comment)
        : insertCommentIntoThread(rows, comment)
      const settled = placeholder ? new Set([...thread.settled, placeholder.key]) : thread.settled
      return setRows(
        { ...thread, settled, newlyReceived: [...others, comment] },
        next,
        isCounted ? 0 : 1,
      )
    }
    case 'edited':
      return setRows(
        thread,
        updateCommentInThread(rows, event.id, (comment) => ({ ...comment, text: event.text })),
      )
    case 'deleted': {
      const comment = findCommentInThread(rows, event.id)
      const next = { ...thread, deleted: new Set([...deleted, event.id, ...idsOf(comment)]) }
      if (!comment) return next
      return setRows(next, removeCommentFromThread(rows, comment.key), -countWithReplies(comment))
    }
    case 'kept': {
      const { comment, previousRows } = event
      const ids = idsOf(comment)
      const next = { ...thread, deleted: new Set([...deleted].filter((id) => !ids.includes(id))) }
      if (!findCommentInThread(previousRows, comment.key)) return next
      return setRows(
        next,
        restoreCommentInThread(rows, previousRows, comment),
        countWithReplies(comment),
      )
    }
    case 'missed':
      return { ...thread, countChange: thread.countChange - countWithReplies(event.comment) }
    case 'reacted': {
      const { key, reaction } = event
      const next = { ...thread, reactedTo: [...thread.reactedTo, key] }
      return setRows(
        next,
        updateCommentInThread(rows, key, (comment) => ({ ...comment, ...reaction })),
      )
    }
    case 'listed':
      return flattenReplies(event.comments).reduce(replaceTempCopy, {
        ...thread,
        loadedCount: event.loadedCount ?? thread.loadedCount,
      })
    case 'newest':
      return setRows(thread, mergeNewest(rows, event.comments, event.isWholeList))
  }
}

const idsOf = (comment?: PostComment): string[] =>
  [comment?.key, comment?.id].filter((id) => id !== undefined)

/** Whether the comment or its parent was deleted. */
const isDeleted = ({ deleted }: CommentThread, comment: PostComment): boolean =>
  [...idsOf(comment), comment.parentId].some((id) => id !== undefined && deleted.has(id))

/** Removes deleted comments from a loaded page, and applies reactions made since the request. */
export function applyLocalChanges(
  thread: CommentThread,
  threadAtRequest: CommentThread,
  page: PostComment[],
): PostComment[] {
  const newlyReactedTo = thread.reactedTo.slice(threadAtRequest.reactedTo.length)
  return page
    .filter((comment) => !isDeleted(thread, comment))
    .map((comment) => {
      const currentCopy =
        newlyReactedTo.includes(comment.key) && findCommentInThread(thread.rows, comment.key)
      const replies = applyLocalChanges(thread, threadAtRequest, comment.replies)
      const deletedCount = comment.replies.length - replies.length
      return {
        ...comment,
        replies,
        replyCount: comment.replyCount - deletedCount,
        ...(currentCopy && pickReaction(currentCopy)),
      }
    })
}

/**
 * Adds what was received since the request, as it is in the thread now: replies, and on the first
 * page also new comments.
 */
export const addRecentComments = (
  thread: CommentThread,
  threadAtRequest: CommentThread,
  page: PostComment[],
  isFirstPage: boolean,
): PostComment[] =>
  thread.newlyReceived
    .filter((comment) => isFirstPage || comment.parentId)
    .filter(
      (comment) => !threadAtRequest.newlyReceived.includes(comment) && !isDeleted(thread, comment),
    )
    .reduce(
      (list, comment) =>
        findCommentInThread(list, comment.key)
          ? list
          : insertCommentIntoThread(list, findCommentInThread(thread.rows, comment.key) ?? comment),
      page,
    )

export const flattenReplies = (comments: PostComment[]): PostComment[] =>
  comments.flatMap((comment) => [comment, ...comment.replies])

export const pickReaction = ({
  liked,
  likeCount,
  reactionType,
  reactionCounts,
}: PostComment): CommentReaction => ({ liked, likeCount, reactionType, reactionCounts })

/** Counts a comment and its replies, without those that are still being sent. */
const countWithReplies = ({ replyCount, replies }: PostComment): number =>
  1 + replyCount - replies.filter(({ standing }) => standing === 'sending').length

function setRows(thread: CommentThread, rows: PostComment[], added = 0): CommentThread {
  const loadedCount = thread.loadedCount + rows.length - thread.rows.length
  return { ...thread, rows, loadedCount, countChange: thread.countChange + added }
}

/** If the thread has a listed comment only under a temporary id, replaces it by the listed copy. */
function replaceTempCopy(thread: CommentThread, comment: PostComment): CommentThread {
  if (findCommentInThread(thread.rows, comment.key)) return thread
  const sending = findPlaceholder(thread.rows, comment)
  if (!sending || !isCreatedSince(Date.parse(sending.createdAt ?? ''), comment)) return thread
  return applyCommentEvent(thread, { type: 'stored', comment, sendingKey: sending.key })
}
