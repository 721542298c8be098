import type { PostComment } from './comment'
import {
  findCommentInThread,
  findSending,
  insertCommentIntoThread,
  mergeNewest,
  removeCommentFromThread,
  restoreCommentInThread,
  settleComment,
  updateCommentInThread,
} from './thread'

/** What this phone knows of the comments under one post. */
export interface CommentThread {
  rows: PostComment[]
  /** How many comments of the server's list are in it: the next page begins after them. */
  covered: number
  /** By how many the post has more than when it was loaded. */
  added: number
  /** Though a list that is on its way may still have them. */
  deleted: ReadonlySet<string>
  /** Since the last list was asked for, which knows nothing of it. */
  reactedTo: ReadonlySet<string>
}

const NONE: ReadonlySet<string> = new Set()

export const NO_COMMENTS: CommentThread = {
  rows: [],
  covered: 0,
  added: 0,
  deleted: NONE,
  reactedTo: NONE,
}

export type CommentReaction = Pick<
  PostComment,
  'liked' | 'likeCount' | 'reactionType' | 'reactionCounts'
>

export type CommentEvent =
  | { type: 'written'; comment: PostComment }
  /** The server does not have what was written. */
  | { type: 'returned'; key: string }
  /** The server has this one. `sendingKey`: as what it was on its way, where that is known. */
  | { type: 'stored'; comment: PostComment; sendingKey?: string }
  | { type: 'edited'; id: string; text: string }
  | { type: 'deleted'; id: string }
  /** The server did not delete it. `before`: the rows from which it was taken. */
  | { type: 'kept'; comment: PostComment; before: PostComment[] }
  /** It was deleted all the same: a list does not have it any more. */
  | { type: 'missed'; comment: PostComment }
  | { type: 'reacted'; key: string; reaction: CommentReaction }
  /** A list of the server's is on its way. */
  | { type: 'asked' }
  /** It is here, brought `upToDate`: own comments in it have arrived. */
  | { type: 'listed'; comments: PostComment[]; covered?: number }
  /** It takes the place of the first rows. */
  | { type: 'newest'; comments: PostComment[]; isAll: boolean }

export function commentsAfter(thread: CommentThread, event: CommentEvent): CommentThread {
  const { rows, deleted } = thread
  switch (event.type) {
    case 'written':
      return withRows(thread, insertCommentIntoThread(rows, event.comment))
    case 'returned':
      return withRows(thread, removeCommentFromThread(rows, event.key))
    case 'stored': {
      const { comment, sendingKey = findSending(rows, comment)?.key } = event
      if (deleted.has(comment.key)) return thread
      const isNew = !findCommentInThread(rows, comment.key)
      const next = sendingKey
        ? settleComment(rows, sendingKey, comment)
        : insertCommentIntoThread(rows, comment)
      return withRows(thread, next, Number(isNew))
    }
    case 'edited':
      return withRows(
        thread,
        updateCommentInThread(rows, event.id, (comment) => ({ ...comment, text: event.text })),
      )
    case 'deleted': {
      const comment = findCommentInThread(rows, event.id)
      const next = { ...thread, deleted: new Set(deleted).add(comment?.key ?? event.id) }
      if (!comment) return next
      return withRows(next, removeCommentFromThread(rows, comment.key), -sizeOf(comment))
    }
    case 'kept': {
      const { comment, before } = event
      const others = new Set(deleted)
      others.delete(comment.key)
      const next = { ...thread, deleted: others }
      if (!findCommentInThread(before, comment.key)) return next
      return withRows(next, restoreCommentInThread(rows, before, comment), sizeOf(comment))
    }
    case 'missed':
      return { ...thread, added: thread.added - sizeOf(event.comment) }
    case 'reacted': {
      const { key, reaction } = event
      const next = { ...thread, reactedTo: new Set(thread.reactedTo).add(key) }
      return withRows(
        next,
        updateCommentInThread(rows, key, (comment) => ({ ...comment, ...reaction })),
      )
    }
    case 'asked':
      return { ...thread, reactedTo: NONE }
    case 'listed':
      return withReplies(event.comments).reduce(recognised, {
        ...thread,
        covered: event.covered ?? thread.covered,
      })
    case 'newest':
      return withRows(thread, mergeNewest(rows, event.comments, event.isAll))
  }
}

/** A list of the server's, with what was done here since it was asked for. */
export function upToDate(thread: CommentThread, listed: PostComment[]): PostComment[] {
  return listed
    .filter(({ key }) => !thread.deleted.has(key))
    .map((comment) => {
      const shown =
        thread.reactedTo.has(comment.key) && findCommentInThread(thread.rows, comment.key)
      const replies = upToDate(thread, comment.replies)
      const gone = comment.replies.length - replies.length
      return {
        ...comment,
        replies,
        replyCount: comment.replyCount - gone,
        ...(shown && reactionOf(shown)),
      }
    })
}

/** Clocks are as far apart as this, and the way to the server takes its time. */
const CLOCKS_MS = 10_000

/** Whether it can be what went out then: somebody may have written the same before. */
export const isSince = (sentAt: number, { createdAt }: PostComment): boolean =>
  !(Date.parse(createdAt ?? '') < sentAt - CLOCKS_MS)

export const withReplies = (comments: PostComment[]): PostComment[] =>
  comments.flatMap((comment) => [comment, ...comment.replies])

export const reactionOf = ({
  liked,
  likeCount,
  reactionType,
  reactionCounts,
}: PostComment): CommentReaction => ({ liked, likeCount, reactionType, reactionCounts })

/** With its answers. */
const sizeOf = ({ replyCount }: PostComment): number => 1 + replyCount

function withRows(thread: CommentThread, rows: PostComment[], added = 0): CommentThread {
  const covered = thread.covered + rows.length - thread.rows.length
  return { ...thread, rows, covered, added: thread.added + added }
}

/** What is on its way, or came back without a clear answer, and stands in a list all the same. */
function recognised(thread: CommentThread, comment: PostComment): CommentThread {
  if (findCommentInThread(thread.rows, comment.key)) return thread
  const sending = findSending(thread.rows, comment)
  if (!sending || !isSince(Date.parse(sending.createdAt ?? ''), comment)) return thread
  return commentsAfter(thread, { type: 'stored', comment, sendingKey: sending.key })
}
