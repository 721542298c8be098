import { serverNow } from '@/Core/Network'
import { restoreRows } from '@/Services/restoreRows'
import { type CommentAuthor, isTempId, type PostComment } from './comment'

/**
 * The comments of a post with their replies, newest first. Unchanged comments stay the same
 * objects, so that only changed rows are rendered again.
 */
type Thread = PostComment[]

const commentMatchesId = (comment: PostComment, id: string) =>
  comment.key === id || comment.id === id

const copyWithReplies = (comment: PostComment, replies: Thread): PostComment => ({
  ...comment,
  replies,
  replyCount: replies.length,
})

export function findCommentInThread(thread: Thread, id: string): PostComment | undefined {
  for (const comment of thread) {
    const found = commentMatchesId(comment, id) ? comment : findCommentInThread(comment.replies, id)
    if (found) return found
  }
  return undefined
}

export function updateCommentInThread(
  thread: Thread,
  id: string,
  change: (comment: PostComment) => PostComment,
): Thread {
  const next = thread.map((comment) => {
    if (commentMatchesId(comment, id)) return change(comment)
    const replies = updateCommentInThread(comment.replies, id, change)
    return replies === comment.replies ? comment : { ...comment, replies }
  })
  return next.some((comment, i) => comment !== thread[i]) ? next : thread
}

/** Returns `comment`, with the replies of `existing` if it was received without any. */
const replaceKeepingReplies = (
  existing: PostComment | undefined,
  comment: PostComment,
): PostComment =>
  existing?.replies.length && !comment.replies.length
    ? copyWithReplies(comment, existing.replies)
    : comment

/** Puts a comment first in the thread, or a reply first under its parent if that is loaded. */
export function insertCommentIntoThread(thread: Thread, comment: PostComment): Thread {
  const { key, parentId } = comment
  const insertInto = (list: Thread) => {
    const existing = list.find((other) => other.key === key)
    return [replaceKeepingReplies(existing, comment), ...list.filter((other) => other !== existing)]
  }
  if (!parentId) return insertInto(thread)
  return updateCommentInThread(thread, parentId, (parent) =>
    copyWithReplies(parent, insertInto(parent.replies)),
  )
}

export function removeCommentFromThread(thread: Thread, id: string): Thread {
  if (thread.some((comment) => commentMatchesId(comment, id))) {
    return thread.filter((comment) => !commentMatchesId(comment, id))
  }
  const next = thread.map((comment) => {
    const replies = removeCommentFromThread(comment.replies, id)
    return replies === comment.replies ? comment : copyWithReplies(comment, replies)
  })
  return next.some((comment, i) => comment !== thread[i]) ? next : thread
}

export const getCommentStableKey = ({ key }: PostComment) => key

/** Puts a removed comment back in its place. `before`: the thread from before the removal. */
export function restoreCommentInThread(
  thread: Thread,
  before: Thread,
  { key, parentId }: PostComment,
): Thread {
  const restoreIn = (current: Thread, previous: Thread) =>
    restoreRows(current, previous, (comment) => comment.key === key, getCommentStableKey)
  const previousParent = parentId && findCommentInThread(before, parentId)
  if (!previousParent) return restoreIn(thread, before)
  return updateCommentInThread(thread, previousParent.key, (currentParent) => {
    const replies = restoreIn(currentParent.replies, previousParent.replies)
    return {
      ...currentParent,
      replies,
      replyCount: Math.max(previousParent.replyCount, replies.length),
    }
  })
}

/** Replaces the comment that has the temporary key `sendingKey` by the server's copy. */
export function replacePlaceholder(
  thread: Thread,
  sendingKey: string,
  serverCopy: PostComment,
): Thread {
  return findCommentInThread(thread, serverCopy.key)
    ? removeCommentFromThread(thread, sendingKey)
    : updateCommentInThread(thread, sendingKey, (sent) =>
        replaceKeepingReplies(sent, {
          ...serverCopy,
          createdAt: serverCopy.createdAt ?? sent.createdAt,
        }),
      )
}

const isSame = (a: PostComment, b: PostComment) => JSON.stringify(a) === JSON.stringify(b)

export function mergeComment(received: PostComment, current: PostComment | undefined): PostComment {
  if (!current) return received
  const replies = mergeNewest(current.replies, received.replies, true)
  const merged = { ...received, replies, replyCount: Math.max(received.replyCount, replies.length) }
  return isSame(merged, current) ? current : merged
}

/** Tolerance for different clocks and for the time that a request takes. */
const CLOCK_SKEW_MS = 10_000
/** How long lists may lag behind a new comment or its permanent id. */
const LIST_LAG_MS = 60_000

/** Whether a comment can be the one sent at that time, not an older one with the same text. */
export const isCreatedSince = (sentAt: number, { createdAt }: PostComment): boolean =>
  !(Date.parse(createdAt ?? '') < sentAt - CLOCK_SKEW_MS)

const hasSameContentAndAuthor = (a: PostComment, b: PostComment) =>
  a.text === b.text &&
  a.picture === b.picture &&
  a.author.pageId === b.author.pageId &&
  // For a page, ignore the user's id: the server may or may not send who wrote for it.
  (a.author.pageId !== undefined || a.author.userId === b.author.userId)

/** Whether a comment is probably missing from the loaded page only because it is too new. */
function isTooNew(comment: PostComment, page: Thread): boolean {
  const { key, standing, createdAt = '' } = comment
  if (!standing && !isTempId(key)) return false
  const createdAtMs = Date.parse(createdAt)
  // Also true if the time is unknown: the comment then stays until the page has one with the same
  // content and author.
  const isRecent = !(serverNow() - createdAtMs >= LIST_LAG_MS)
  if (standing === 'sending') return isRecent
  const isCopy = (other: PostComment) =>
    hasSameContentAndAuthor(other, comment) &&
    isCreatedSince(createdAtMs, other) &&
    !(Date.parse(other.createdAt ?? '') > createdAtMs + LIST_LAG_MS)
  return isRecent && !(isTempId(key) && page.some(isCopy))
}

/**
 * Merges a reloaded first page into the thread. Comments that are too new for the page stay. Those
 * from further pages stay only if the page overlaps with the thread. `isWholeList`: there are no
 * further pages.
 */
export function mergeNewest(thread: Thread, page: Thread, isWholeList: boolean): Thread {
  const pageKeys = new Set(page.map(getCommentStableKey))
  const tooNew = thread.filter((comment) => !pageKeys.has(comment.key) && isTooNew(comment, page))
  const lastListedIndex = thread.findLastIndex(({ key }) => pageKeys.has(key))
  // If the page and the thread do not overlap, comments may be missing between them: drop the
  // older ones, which load again when the person scrolls down.
  const older =
    isWholeList || lastListedIndex < 0
      ? []
      : thread
          .slice(lastListedIndex + 1)
          .filter((comment) => !tooNew.includes(comment) && !isTempId(comment.key))
  const merged = [
    ...tooNew,
    ...page.map((received) =>
      mergeComment(
        received,
        thread.find(({ key }) => key === received.key),
      ),
    ),
    ...older,
  ]
  const isUnchanged =
    merged.length === thread.length && merged.every((comment, i) => comment === thread[i])
  return isUnchanged ? thread : merged
}

interface NewComment {
  text: string
  gif?: string
  parentId?: string
  author: CommentAuthor
}

let tempCount = 0

/** The placeholder that is shown for a new comment until the server responds. */
export function createOptimisticComment({ text, gif, parentId, author }: NewComment): PostComment {
  tempCount += 1
  return {
    key: `optimistic_${tempCount}`,
    parentId,
    text,
    picture: gif,
    isGif: Boolean(gif),
    createdAt: new Date(serverNow()).toISOString(),
    author,
    replies: [],
    replyCount: 0,
    liked: false,
    likeCount: 0,
    reactionType: null,
    reactionCounts: [],
    standing: 'sending',
  }
}

const findWithSameContent = (
  thread: Thread,
  target: PostComment,
  matches: (comment: PostComment) => boolean,
): PostComment | undefined =>
  thread
    .flatMap((comment) => [comment, ...comment.replies])
    .find((other) => matches(other) && hasSameContentAndAuthor(other, target))

/**
 * Finds the comment that the server's copy replaces: one with a temporary id and the same content
 * and author. A copy that has a temporary id itself replaces only a comment that is still being
 * sent.
 */
export function findPlaceholder(thread: Thread, serverCopy: PostComment): PostComment | undefined {
  const parent = serverCopy.parentId && findCommentInThread(thread, serverCopy.parentId)
  return findWithSameContent(
    parent ? parent.replies : thread,
    serverCopy,
    ({ key, standing }) => isTempId(key) && (standing === 'sending' || !isTempId(serverCopy.key)),
  )
}

/** Finds a comment that the user selected earlier, also if it got its permanent id since. */
export function findSelectedComment(
  thread: Thread,
  selected: PostComment,
): PostComment | undefined {
  const createdAtMs = Date.parse(selected.createdAt ?? '')
  return (
    findCommentInThread(thread, selected.key) ??
    (isTempId(selected.key)
      ? findWithSameContent(
          thread,
          selected,
          (other) => !isTempId(other.key) && isCreatedSince(createdAtMs, other),
        )
      : undefined)
  )
}
