/*
 * Turns contests into the form sent to clients and finds which entries a viewer may see. The
 * ranking covers all ranked entries and visibility is applied afterwards, so a viewer's position
 * does not depend on what is hidden from them.
 */
import { maySeePost } from '../posts/access'
import { findContestEntry, rankEntries } from '../posts/contestRanking'
import type { Post } from '../posts/post'
import { postsOf } from '../posts/posts'
import type { Page } from '../state/page'
import { pagesOf } from '../state/pages'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import type { ServerState } from '../state/serverState'
import type { Contest } from './contests'

/** The entries that the viewer may see: ranked ones, best first, then those without a rank. */
export function findVisibleEntries(
  state: ServerState,
  contest: Contest,
  viewer: Person | undefined,
): Post[] {
  const ranked = rankEntries(state, contest.id)
  const unranked = postsOf(state).where(
    (post) => post.contest === contest.id && !ranked.includes(post),
  )
  return [...ranked, ...unranked].filter((post) => maySeePost(state, viewer, post))
}

/** The entry of the viewer, or of the page they act as, and its rank. New entries have no rank. */
export function serializeViewerRank(
  state: ServerState,
  contest: Contest,
  viewer?: Person,
  page?: Page,
) {
  const entry = viewer && findContestEntry(state, contest.id, { author: viewer.id, page: page?.id })
  if (!entry) return {}
  // An entry missing from the ranking gives index -1, so position 0, which is sent as undefined.
  // The third entry has index 2 and position 3.
  const position = rankEntries(state, contest.id).indexOf(entry) + 1
  return { viewerPosition: position || undefined, viewerEntryPostId: entry.post_id }
}

export function serializeContest(
  state: ServerState,
  contest: Contest,
  viewer?: Person,
  actingPage?: Page,
) {
  // The numeric creator and page are taken out because the answer uses those names for objects;
  // the numbers return as creatorId and pageId.
  const { creator: creatorId, page: pageId, ...rest } = contest
  const host = peopleOf(state).get(creatorId)
  const hostPage = pagesOf(state).pages.find(pageId)
  // Both the count and the first five participants come from this list, so two viewers may get
  // different numbers.
  const entries = findVisibleEntries(state, contest, viewer)
  return {
    ...rest,
    creatorId: host.id,
    creator: { id: host.id, name: host.name, image: host.image, username: host.username },
    pageId,
    page: hostPage && {
      id: hostPage.id,
      page_id: hostPage.page_id,
      name: hostPage.name,
      image: hostPage.image,
      username: hostPage.username,
      is_verified: hostPage.is_verified,
    },
    participants: entries.slice(0, 5).map((entry) => {
      // An entry made for a page shows the page, not the person who wrote it.
      const { name, image } =
        pagesOf(state).pages.find(entry.page) ?? peopleOf(state).get(entry.author)
      return { name, image }
    }),
    _count: { posts: entries.length },
    ...serializeViewerRank(state, contest, viewer, actingPage),
  }
}
