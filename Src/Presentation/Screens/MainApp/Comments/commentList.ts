import { isNotFound } from '@/Core/Network'
import { textOrEmpty } from '@/Core/parsers'
import { currentUserId } from '@/Core/Session/currentUserId'
import type { Id } from '@/Core/types'
import { createPagedList, type RowSource } from '@/Presentation/Loading/pagedList'
import { loadPost } from '@/Presentation/Post/Engagement/loadPost'
import { isOwnComment, type PostComment } from '@/Services/Comments/comment'
import { COMMENTS_PER_PAGE, fetchPostComments } from '@/Services/Comments/commentCalls'
import {
  addRecentComments,
  applyCommentEvent,
  applyLocalChanges,
  type CommentEvent,
  type CommentThread,
  EMPTY_COMMENTS,
  flattenReplies,
} from '@/Services/Comments/commentEvents'
import {
  findCommentInThread,
  findSelectedComment,
  getCommentStableKey,
  isCreatedSince,
  mergeComment,
  mergeNewest,
  updateCommentInThread,
} from '@/Services/Comments/thread'
import { changeCommentCount } from '@/Services/Posts/lists/listChanges'
import { changeInLists } from '@/Services/Posts/lists/postLists'
import type { CommentDrafts, Draft } from './drafts'

/** How many pages are searched for the comment that a reply belongs to. */
const MAX_PAGES = 10

/** The paged comments of one post, merged with live events and the viewer's own changes. */
export function createCommentList(postId: string, pageId: Id | undefined, drafts: CommentDrafts) {
  const list = createPagedList<PostComment>()
  let thread = EMPTY_COMMENTS
  const readThread = (): CommentThread => ({ ...thread, rows: list.getState().rows })

  function dispatch(event: CommentEvent): void {
    const previous = readThread()
    thread = applyCommentEvent(previous, event)
    const { rows, countChange } = thread
    if (rows !== previous.rows) list.change(() => rows)
    // Update the comment count on every card of the post.
    if (countChange !== previous.countChange)
      changeInLists((posts) =>
        changeCommentCount(posts, postId, countChange - previous.countChange),
      )
    if (event.type === 'stored') dropArrivedDrafts([event.comment])
  }

  async function fetchPage(page: number) {
    try {
      return await fetchPostComments(postId, { page, actorPageId: pageId })
    } catch (error) {
      // Some servers return 404 for a post without comments too, so check that the post exists.
      if (isNotFound(error) && (await loadPost(postId))) return { comments: [], receivedCount: 0 }
      throw error
    }
  }

  /**
   * Fetches a page. Pass `signal` only when the list itself loads the page: this also updates
   * `loadedCount`, which decides the next page.
   */
  async function loadComments(page: number, signal?: AbortSignal) {
    const threadAtRequest = readThread()
    const { comments, receivedCount } = await fetchPage(page)
    const threadNow = readThread()
    const pageRows = applyLocalChanges(threadNow, threadAtRequest, comments)
    // Subtract the comments deleted during the load: later ones have moved up on the server. If
    // `loadedCount` is too low, some comments load twice; if it is too high, some are skipped.
    const deletedCount = Math.max(0, threadAtRequest.loadedCount - threadNow.loadedCount)
    const loadedCount =
      signal && !signal.aborted
        ? Math.max(0, (page - 1) * COMMENTS_PER_PAGE + receivedCount - deletedCount)
        : undefined
    dispatch({ type: 'listed', comments: pageRows, loadedCount })
    dropArrivedDrafts(pageRows)
    const hasMore = receivedCount >= COMMENTS_PER_PAGE
    // The page overlaps with no loaded comment, so some in between may be missing.
    const hasGap =
      hasMore &&
      !threadAtRequest.rows.some(
        ({ key, standing }) => !standing && pageRows.some((comment) => comment.key === key),
      )
    return {
      rows: addRecentComments(readThread(), threadAtRequest, pageRows, page === 1),
      receivedCount,
      hasMore,
      hasGap,
    }
  }

  /** Drops the drafts that have reached the server though their response was lost. */
  function dropArrivedDrafts(stored: PostComment[]) {
    const actor = { userId: currentUserId(), pageId: textOrEmpty(pageId) }
    const ownComments = flattenReplies(stored).filter((comment) => isOwnComment(comment, actor))
    drafts.dropArrived((draft, sentAt) =>
      ownComments.some(
        (comment) =>
          comment.text === draft.text &&
          comment.picture === draft.gif &&
          comment.parentId === parentIdOf(draft) &&
          isCreatedSince(sentAt, comment),
      ),
    )
  }

  /** The draft's parent id: a top-level comment, even for a reply to a reply. */
  function parentIdOf({ replyTo }: Draft): string | undefined {
    const parent = replyTo && (findSelectedComment(readThread().rows, replyTo) ?? replyTo)
    return parent?.parentId ?? parent?.key
  }

  /** Searches the pages after the first for a comment and updates it with its replies. */
  async function refetchOnLaterPages(id: string) {
    for (let page = 2; page <= MAX_PAGES; page++) {
      const { rows, hasMore } = await loadComments(page)
      const fresh = findCommentInThread(rows, id)
      if (fresh) {
        const update = (row: PostComment) => mergeComment(fresh, row)
        return list.change((all) => updateCommentInThread(all, fresh.key, update))
      }
      if (!hasMore) return
    }
  }

  const source: RowSource<PostComment> = {
    keyOf: getCommentStableKey,
    async load({ page: pageNumber, signal }) {
      if (pageNumber > 1)
        return loadComments(Math.floor(thread.loadedCount / COMMENTS_PER_PAGE) + 1, signal)
      const page = await loadComments(1, signal)
      return { ...page, rows: mergeNewest(readThread().rows, page.rows, true) }
    },
    minRows: 5,
    // When the sheet opens again, show the known comments at once, including one in flight.
    getCached: () => readThread().rows,
  }

  return {
    list,
    source,
    dispatch,
    rows: () => readThread().rows,
    isDeleted: (key: string) => thread.deleted.has(key),
    /** Whether the server's copy has replaced the comment that was shown under a temporary key. */
    isPlaceholderReplaced: (key: string) => thread.settled.has(key),
    findComment: (id: string) => findCommentInThread(readThread().rows, id),
    parentIdOf,
    /**
     * Refetches the newest comments and merges them into the list. `repliedToId`: a comment
     * whose replies are refetched too, even if it is on a later page.
     */
    async refetch(repliedToId?: string) {
      const { rows, hasMore, hasGap } = await loadComments(1)
      // A first load in flight closes the gap itself.
      if (hasGap && list.getState().phase !== 'loading') await list.refresh()
      else dispatch({ type: 'newest', comments: rows, isWholeList: !hasMore })
      if (repliedToId && hasMore && !findCommentInThread(rows, repliedToId))
        await refetchOnLaterPages(repliedToId)
    },
  }
}
