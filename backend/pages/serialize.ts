/*
 * Turns stored pages and grants into the objects that the API returns. Ids of people are looked up
 * in the state, and what a page shows about rights and money depends on the viewer.
 */
import { pageActor } from '../posts/reactions'
import type { Page, PageGrant } from '../state/page'
import { hasPagePermission, rightsFor } from '../state/pages'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import type { ServerState } from '../state/serverState'
import { balancesOf, toDollars } from '../wallet/ledger'

/** The page as the viewer sees it. `extraCounts` are added to the real counts of sample pages. */
export function serializePage(state: ServerState, page: Page, viewer: Person | undefined) {
  // Taken out so that the follower set and the raw owner number don't reach the answer through
  // rest; owner returns below as an object. With extraCounts.followers at 1200 and 3 real
  // followers, followers_count is 1203. Without full_access the wallet_balance key is missing
  // altogether, not zero.
  const { extraCounts, owner, followers, ...rest } = page
  const ownerUserId = peopleOf(state).get(owner).user_id
  return {
    ...rest,
    followers_count: extraCounts.followers + followers.size,
    likes_count: extraCounts.likes,
    posts_count: extraCounts.posts + state.services.countPosts(state, { page: page.id }),
    isFollowing: viewer !== undefined && followers.has(viewer.id),
    isOwner: viewer?.id === owner,
    ownerUserId,
    owner: { user_id: ownerUserId },
    ownerId: owner,
    currentUserAccess: rightsFor(state, viewer, page),
    ...(hasPagePermission(state, viewer, page, 'full_access') && {
      wallet_balance: toDollars(balancesOf(state, pageActor(page.id)).available),
    }),
  }
}

/**
 * The rights are spread beside id and status, so clients read grant.full_access directly.
 */
export function serializeGrant(state: ServerState, grant: PageGrant) {
  const { user_id, name, image } = peopleOf(state).get(grant.person)
  return {
    id: grant.id,
    user: { user_id, name, image },
    invitedByUser: { name: peopleOf(state).get(grant.invitedBy).name },
    status: grant.status,
    ...grant.rights,
  }
}
