import { pageActor } from '../posts/reactions'
import { balanceOf, toDollars } from '../wallet/ledger'
import type { Page, PageGrant } from '../world/page'
import { hasPagePermission, rightsFor } from '../world/pages'
import { peopleOf } from '../world/people'
import type { Person } from '../world/person'
import type { World } from '../world/world'

export function serializePage(world: World, page: Page, viewer: Person | undefined) {
  const { extra, owner, followers, ...rest } = page
  const ownerUserId = peopleOf(world).get(owner).user_id
  return {
    ...rest,
    followers_count: extra.followers + followers.size,
    likes_count: extra.likes,
    posts_count: extra.posts + world.services.countPosts(world, { page: page.id }),
    isFollowing: viewer !== undefined && followers.has(viewer.id),
    isOwner: viewer?.id === owner,
    ownerUserId,
    owner: { user_id: ownerUserId },
    ownerId: owner,
    currentUserAccess: rightsFor(world, viewer, page),
    ...(hasPagePermission(world, viewer, page, 'full_access') && {
      wallet_balance: toDollars(balanceOf(world, pageActor(page.id)).available),
    }),
  }
}

export function serializeGrant(world: World, grant: PageGrant) {
  const { user_id, name, image } = peopleOf(world).get(grant.person)
  return {
    id: grant.id,
    user: { user_id, name, image },
    invitedByUser: { name: peopleOf(world).get(grant.invitedBy).name },
    status: grant.status,
    ...grant.rights,
  }
}
