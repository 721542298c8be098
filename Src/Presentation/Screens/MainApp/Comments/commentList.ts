import { isNotFound } from '@/Core/Network'
import { textOf } from '@/Core/readers'
import { ownId } from '@/Core/Session/ownId'
import type { Id } from '@/Core/types'
import { createPagedList, type RowSource } from '@/Presentation/Loading/pagedList'
import { loadPost } from '@/Presentation/Post/Engagement/loadPost'
import { isOwnComment, type PostComment } from '@/Services/Comments/comment'
import { COMMENTS_PER_PAGE, fetchPostComments } from '@/Services/Comments/commentCalls'
import {
  type CommentEvent,
  type CommentThread,
  commentsAfter,
  NO_COMMENTS,
  upToDate,
  withNews,
  withReplies,
} from '@/Services/Comments/commentEvents'
import {
  findAgain,
  findCommentInThread,
  getCommentStableKey,
  isSince,
  mergeNewest,
  renewed,
  updateCommentInThread,
} from '@/Services/Comments/thread'
import { changeComments } from '@/Services/Posts/lists/listChanges'
import { changeInLists } from '@/Services/Posts/lists/postLists'
import type { CommentDrafts, Draft } from './drafts'

/** So far a comment is looked for that somebody has answered. */
const MOST_PAGES = 10

/** The comments of one post, page by page, and all that is heard of them meanwhile. */
export function createCommentList(postId: string, pageId: Id | undefined, drafts: CommentDrafts) {
  const list = createPagedList<PostComment>()
  let known = NO_COMMENTS
  const read = (): CommentThread => ({ ...known, rows: list.read().rows })

  function dispatch(event: CommentEvent): void {
    const before = read()
    known = commentsAfter(before, event)
    const { rows, added } = known
    if (rows !== before.rows) list.change(() => rows)
    // Every card of the post counts along.
    if (added !== before.added)
      changeInLists((posts) => changeComments(posts, postId, added - before.added))
    if (event.type === 'stored') forgetArrived([event.comment])
  }

  async function fetchPage(page: number) {
    try {
      return await fetchPostComments(postId, { page, pageId })
    } catch (error) {
      // Some servers find no list where nobody has written yet, as where the post is gone.
      if (isNotFound(error) && (await loadPost(postId))) return { comments: [], received: 0 }
      throw error
    }
  }

  /** `signal`: of a load whose rows come into the list, unless it has ended by then. */
  async function ask(page: number, signal?: AbortSignal) {
    const asked = read()
    const { comments, received } = await fetchPage(page)
    const current = read()
    const listed = upToDate(current, asked, comments)
    // What went meanwhile has moved the rest of the server's list up. With a count that is too low some
    // rows come again, with one that is too high they never come.
    const gone = Math.max(0, asked.covered - current.covered)
    const covered =
      signal && !signal.aborted
        ? Math.max(0, (page - 1) * COMMENTS_PER_PAGE + received - gone)
        : undefined
    dispatch({ type: 'listed', comments: listed, covered })
    forgetArrived(listed)
    const hasMore = received >= COMMENTS_PER_PAGE
    // There may be others between those that were there and the newest ones.
    const hasGap =
      hasMore &&
      !asked.rows.some(
        ({ key, standing }) => !standing && listed.some((comment) => comment.key === key),
      )
    return { rows: withNews(read(), asked, listed, page === 1), received, hasMore, hasGap }
  }

  /** Drafts that came back without a clear answer, though the server has them all the same. */
  function forgetArrived(stored: PostComment[]) {
    const side = { userId: ownId(), pageId: textOf(pageId) }
    const own = withReplies(stored).filter((comment) => isOwnComment(comment, side))
    drafts.forget((draft, sentAt) =>
      own.some(
        (comment) =>
          comment.text === draft.text &&
          comment.picture === draft.gif &&
          comment.parentId === answeredBy(draft) &&
          isSince(sentAt, comment),
      ),
    )
  }

  /** There are two levels: an answer to an answer stands beside it. */
  function answeredBy({ replyTo }: Draft): string | undefined {
    const answered = replyTo && (findAgain(read().rows, replyTo) ?? replyTo)
    return answered?.parentId ?? answered?.key
  }

  /** Looks below the newest ones for a comment and its answers. */
  async function refetchFurther(id: string) {
    for (let page = 2; page <= MOST_PAGES; page++) {
      const { rows, hasMore } = await ask(page)
      const fresh = findCommentInThread(rows, id)
      if (fresh) {
        const renew = (shown: PostComment) => renewed(fresh, shown)
        return list.change((all) => updateCommentInThread(all, fresh.key, renew))
      }
      if (!hasMore) return
    }
  }

  const source: RowSource<PostComment> = {
    keyOf: getCommentStableKey,
    async load({ page: nth, signal }) {
      if (nth > 1) return ask(Math.floor(known.covered / COMMENTS_PER_PAGE) + 1, signal)
      const page = await ask(1, signal)
      return { ...page, rows: mergeNewest(read().rows, page.rows, true) }
    },
    fewest: 5,
    // What was there when the sheet closed over a comment on its way.
    stored: () => read().rows,
  }

  return {
    list,
    source,
    dispatch,
    rows: () => read().rows,
    isDeleted: (key: string) => known.deleted.has(key),
    /** What was on its way as this one. */
    hasArrived: (key: string) => known.arrived.has(key),
    find: (id: string) => findCommentInThread(read().rows, id),
    answeredBy,
    /**
     * Looks at the newest comments again without moving what is read. `answered`: at this one, too, for its
     * answers.
     */
    async refetch(answered?: string) {
      const { rows, hasMore, hasGap } = await ask(1)
      // A list that still loads brings all of them.
      if (hasGap && list.read().phase !== 'loading') await list.refresh()
      else dispatch({ type: 'newest', comments: rows, isAll: !hasMore })
      if (answered && hasMore && !findCommentInThread(rows, answered))
        await refetchFurther(answered)
    },
  }
}
