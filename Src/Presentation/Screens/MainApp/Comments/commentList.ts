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

/** How many pages are searched for the comment that a reply belongs to. */
const MOST_PAGES = 10

/** The paged comments of one post, merged with live events and the viewer's own changes. */
export function createCommentList(postId: string, pageId: Id | undefined, drafts: CommentDrafts) {
  const list = createPagedList<PostComment>()
  let known = NO_COMMENTS
  const read = (): CommentThread => ({ ...known, rows: list.read().rows })

  function dispatch(event: CommentEvent): void {
    const before = read()
    known = commentsAfter(before, event)
    const { rows, countChange } = known
    if (rows !== before.rows) list.change(() => rows)
    // Update the comment count on every card of the post.
    if (countChange !== before.countChange)
      changeInLists((posts) => changeComments(posts, postId, countChange - before.countChange))
    if (event.type === 'stored') forgetArrived([event.comment])
  }

  async function fetchPage(page: number) {
    try {
      return await fetchPostComments(postId, { page, pageId })
    } catch (error) {
      // Some servers return 404 for a post without comments too, so check that the post exists.
      if (isNotFound(error) && (await loadPost(postId))) return { comments: [], received: 0 }
      throw error
    }
  }

  /**
   * Fetches a page. Pass `signal` only when the list itself loads the page: this also updates
   * `covered`, the number of comments loaded so far, which decides the next page.
   */
  async function ask(page: number, signal?: AbortSignal) {
    const asked = read()
    const { comments, received } = await fetchPage(page)
    const current = read()
    const listed = upToDate(current, asked, comments)
    // Subtract the comments deleted during the load: later ones have moved up on the server. If
    // `covered` is too low, some comments load twice; if it is too high, some are skipped.
    const gone = Math.max(0, asked.loadedCount - current.loadedCount)
    const loadedCount =
      signal && !signal.aborted
        ? Math.max(0, (page - 1) * COMMENTS_PER_PAGE + received - gone)
        : undefined
    dispatch({ type: 'listed', comments: listed, loadedCount })
    forgetArrived(listed)
    const hasMore = received >= COMMENTS_PER_PAGE
    // The page overlaps with no loaded comment, so some in between may be missing.
    const hasGap =
      hasMore &&
      !asked.rows.some(
        ({ key, standing }) => !standing && listed.some((comment) => comment.key === key),
      )
    return { rows: withNews(read(), asked, listed, page === 1), received, hasMore, hasGap }
  }

  /** Drops the drafts that have reached the server though their response was lost. */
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

  /** The draft's parent id: a top-level comment, even for a reply to a reply. */
  function answeredBy({ replyTo }: Draft): string | undefined {
    const answered = replyTo && (findAgain(read().rows, replyTo) ?? replyTo)
    return answered?.parentId ?? answered?.key
  }

  /** Searches the pages after the first for a comment and updates it with its replies. */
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
      if (nth > 1) return ask(Math.floor(known.loadedCount / COMMENTS_PER_PAGE) + 1, signal)
      const page = await ask(1, signal)
      return { ...page, rows: mergeNewest(read().rows, page.rows, true) }
    },
    fewest: 5,
    // When the sheet opens again, show the known comments at once, including one in flight.
    stored: () => read().rows,
  }

  return {
    list,
    source,
    dispatch,
    rows: () => read().rows,
    isDeleted: (key: string) => known.deleted.has(key),
    /** Whether the comment that was sent under this temporary key has reached the server. */
    hasArrived: (key: string) => known.settled.has(key),
    find: (id: string) => findCommentInThread(read().rows, id),
    answeredBy,
    /**
     * Refetches the newest comments and merges them into the list. `answered`: a comment whose
     * replies are refetched too, even if it is on a later page.
     */
    async refetch(answered?: string) {
      const { rows, hasMore, hasGap } = await ask(1)
      // A first load in flight closes the gap itself.
      if (hasGap && list.read().phase !== 'loading') await list.refresh()
      else dispatch({ type: 'newest', comments: rows, isAll: !hasMore })
      if (answered && hasMore && !findCommentInThread(rows, answered))
        await refetchFurther(answered)
    },
  }
}
