import { isPassing, type PostComment } from './comment'
import {
  findCommentInThread,
  findSending,
  insertCommentIntoThread,
  isSince,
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
  /** By both ids, though a list that is on its way may still have them. */
  deleted: ReadonlySet<string>
  /** As what own comments were on their way that the server is known to have. */
  arrived: ReadonlySet<string>
  /** In this order. A list knows nothing of what came after it was asked for. */
  heard: readonly PostComment[]
  reactedTo: readonly string[]
}

export const NO_COMMENTS: CommentThread = {
  rows: [],
  covered: 0,
  added: 0,
  deleted: new Set(),
  arrived: new Set(),
  heard: [],
  reactedTo: [],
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
  /** A list of the server's, brought `upToDate`: own comments in it have arrived. */
  | { type: 'listed'; comments: PostComment[]; covered?: number }
  /** It takes the place of the first rows. */
  | { type: 'newest'; comments: PostComment[]; isAll: boolean }

export function commentsAfter(thread: CommentThread, event: CommentEvent): CommentThread {
  const { rows, deleted, heard } = thread
  switch (event.type) {
    case 'written':
      return withRows(thread, insertCommentIntoThread(rows, event.comment))
    case 'returned':
      return withRows(thread, removeCommentFromThread(rows, event.key))
    case 'stored': {
      const { sendingKey } = event
      const sending = sendingKey && findCommentInThread(rows, sendingKey)
      if (isDeleted(thread, event.comment))
        return sending ? withRows(thread, removeCommentFromThread(rows, sending.key)) : thread
      // It was recognised before its answer came, and may have its own id by now.
      if (sendingKey && !sending && isPassing(event.comment.key)) return thread
      const known = findCommentInThread(rows, event.comment.key)
      const former = sending || (known ? undefined : findSending(rows, event.comment))
      // What others hear of an own comment does not say that a list has it.
      const isUnlisted = !sendingKey && (known ?? former)?.standing
      const comment: PostComment = isUnlisted
        ? { ...event.comment, standing: 'unlisted' }
        : event.comment
      const isCounted =
        known ||
        (former && former.standing !== 'sending') ||
        heard.some(({ key }) => key === comment.key)
      const others = heard.filter(({ key }) => key !== comment.key && key !== former?.key)
      const next = former
        ? settleComment(rows, former.key, comment)
        : insertCommentIntoThread(rows, comment)
      const arrived = former ? new Set([...thread.arrived, former.key]) : thread.arrived
      return withRows({ ...thread, arrived, heard: [...others, comment] }, next, isCounted ? 0 : 1)
    }
    case 'edited':
      return withRows(
        thread,
        updateCommentInThread(rows, event.id, (comment) => ({ ...comment, text: event.text })),
      )
    case 'deleted': {
      const comment = findCommentInThread(rows, event.id)
      const next = { ...thread, deleted: new Set([...deleted, event.id, ...idsOf(comment)]) }
      if (!comment) return next
      return withRows(next, removeCommentFromThread(rows, comment.key), -sizeOf(comment))
    }
    case 'kept': {
      const { comment, before } = event
      const ids = idsOf(comment)
      const next = { ...thread, deleted: new Set([...deleted].filter((id) => !ids.includes(id))) }
      if (!findCommentInThread(before, comment.key)) return next
      return withRows(next, restoreCommentInThread(rows, before, comment), sizeOf(comment))
    }
    case 'missed':
      return { ...thread, added: thread.added - sizeOf(event.comment) }
    case 'reacted': {
      const { key, reaction } = event
      const next = { ...thread, reactedTo: [...thread.reactedTo, key] }
      return withRows(
        next,
        updateCommentInThread(rows, key, (comment) => ({ ...comment, ...reaction })),
      )
    }
    case 'listed':
      return withReplies(event.comments).reduce(recognised, {
        ...thread,
        covered: event.covered ?? thread.covered,
      })
    case 'newest':
      return withRows(thread, mergeNewest(rows, event.comments, event.isAll))
  }
}

const idsOf = (comment?: PostComment): string[] =>
  [comment?.key, comment?.id].filter((id) => id !== undefined)

/** By itself, or with the comment that it answers. */
const isDeleted = ({ deleted }: CommentThread, comment: PostComment): boolean =>
  [...idsOf(comment), comment.parentId].some((id) => id !== undefined && deleted.has(id))

/** A list of the server's, with what was done here since it was asked for. `asked`: the thread then. */
export function upToDate(
  thread: CommentThread,
  asked: CommentThread,
  listed: PostComment[],
): PostComment[] {
  const reactedTo = thread.reactedTo.slice(asked.reactedTo.length)
  return listed
    .filter((comment) => !isDeleted(thread, comment))
    .map((comment) => {
      const shown = reactedTo.includes(comment.key) && findCommentInThread(thread.rows, comment.key)
      const replies = upToDate(thread, asked, comment.replies)
      const gone = comment.replies.length - replies.length
      return {
        ...comment,
        replies,
        replyCount: comment.replyCount - gone,
        ...(shown && reactionOf(shown)),
      }
    })
}

/** The same page with what was heard of since then: answers, and on the first one new comments. */
export const withNews = (
  thread: CommentThread,
  asked: CommentThread,
  listed: PostComment[],
  isFirst: boolean,
): PostComment[] =>
  thread.heard
    .filter((comment) => isFirst || comment.parentId)
    .filter((comment) => !asked.heard.includes(comment) && !isDeleted(thread, comment))
    .reduce(
      (list, comment) =>
        findCommentInThread(list, comment.key)
          ? list
          : insertCommentIntoThread(list, findCommentInThread(thread.rows, comment.key) ?? comment),
      listed,
    )

export const withReplies = (comments: PostComment[]): PostComment[] =>
  comments.flatMap((comment) => [comment, ...comment.replies])

export const reactionOf = ({
  liked,
  likeCount,
  reactionType,
  reactionCounts,
}: PostComment): CommentReaction => ({ liked, likeCount, reactionType, reactionCounts })

/** With its answers, as far as the server has them. */
const sizeOf = ({ replyCount, replies }: PostComment): number =>
  1 + replyCount - replies.filter(({ standing }) => standing === 'sending').length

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
