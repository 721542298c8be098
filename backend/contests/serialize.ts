import { maySee } from '../posts/access'
import { findEntry, rankedEntries } from '../posts/contestRanking'
import type { Post } from '../posts/post'
import { postsOf } from '../posts/posts'
import type { Page } from '../world/page'
import { pagesOf } from '../world/pages'
import { peopleOf } from '../world/people'
import type { Person } from '../world/person'
import type { World } from '../world/world'
import type { Contest } from './contests'

/** The entries that the viewer may see: ranked ones, best first, then those without a rank. */
export function entriesOf(world: World, contest: Contest, viewer: Person | undefined): Post[] {
  const ranked = rankedEntries(world, contest.id)
  const unranked = postsOf(world).where(
    (post) => post.contest === contest.id && !ranked.includes(post),
  )
  return [...ranked, ...unranked].filter((post) => maySee(world, viewer, post))
}

/** The entry of the viewer, or of the page they act as, and its rank. New entries have no rank. */
export function viewerRank(world: World, contest: Contest, viewer?: Person, page?: Page) {
  const entry = viewer && findEntry(world, contest.id, { author: viewer.id, page: page?.id })
  if (!entry) return {}
  const position = rankedEntries(world, contest.id).indexOf(entry) + 1
  return { viewerPosition: position || undefined, viewerEntryPostId: entry.post_id }
}

export function serializeContest(
  world: World,
  contest: Contest,
  viewer?: Person,
  actingPage?: Page,
) {
  const { creator, page, ...rest } = contest
  const host = peopleOf(world).get(creator)
  const hostPage = pagesOf(world).pages.find(page)
  const entries = entriesOf(world, contest, viewer)
  return {
    ...rest,
    creatorId: host.id,
    creator: { id: host.id, name: host.name, image: host.image, username: host.username },
    pageId: page,
    page: hostPage && {
      id: hostPage.id,
      page_id: hostPage.page_id,
      name: hostPage.name,
      image: hostPage.image,
      username: hostPage.username,
      is_verified: hostPage.is_verified,
    },
    participants: entries.slice(0, 5).map((entry) => {
      const { name, image } =
        pagesOf(world).pages.find(entry.page) ?? peopleOf(world).get(entry.author)
      return { name, image }
    }),
    _count: { posts: entries.length },
    ...viewerRank(world, contest, viewer, actingPage),
  }
}
