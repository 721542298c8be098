import type { Call } from '../frame/call'
import { Refusal } from '../frame/refusal'
import { hasPagePermission, pagesOf } from '../world/pages'
import { peopleOf } from '../world/people'
import type { Person } from '../world/person'
import { relationsOf } from '../world/relations'
import type { World } from '../world/world'
import type { Post } from './post'
import { postsOf } from './posts'

/** Whether the post is the person's own, or of a page for which they may create posts. */
export function isOwnPost(world: World, viewer: Person | undefined, post: Post): boolean {
  if (!viewer) return false
  if (post.page === undefined) return post.author === viewer.id
  return hasPagePermission(world, viewer, pagesOf(world).pages.get(post.page), 'can_create_posts')
}

function isInAudience(world: World, viewer: Person | undefined, post: Post): boolean {
  const relations = relationsOf(world)
  if (post.page !== undefined) {
    const page = pagesOf(world).pages.get(post.page)
    return post.visibility === 'PUBLIC' || (viewer !== undefined && page.followers.has(viewer.id))
  }
  const areFriends = viewer !== undefined && relations.areFriends(viewer.id, post.author)
  if (areFriends) return true
  if (post.visibility === 'FRIENDS') return false
  const isPrivate = peopleOf(world).get(post.author).is_private_profile
  return !isPrivate || (viewer !== undefined && relations.follows(viewer.id, post.author))
}

export function maySee(world: World, viewer: Person | undefined, post: Post): boolean {
  if (isOwnPost(world, viewer, post)) return post.moderation_status !== 'DELETED'
  return (
    post.moderation_status === 'APPROVED' &&
    post.media_processing_status === 'READY' &&
    post.visibility !== 'PRIVATE' &&
    !relationsOf(world).areBlocked(viewer?.id, post.author) &&
    isInAudience(world, viewer, post)
  )
}

/** The post with this id. Answers 404 if the viewer may not see it. */
export function visiblePost(call: Call, id: string | undefined = call.param('id')): Post {
  const post = postsOf(call.world).get(id)
  if (!maySee(call.world, call.viewer, post)) throw new Refusal(404, 'This post is not available.')
  return post
}

/** The caller's own post, by the id in the path. `action`: a verb for the error, such as "edit". */
export function ownPost(call: Call, action: string): Post {
  const post = visiblePost(call)
  if (!isOwnPost(call.world, call.me, post))
    throw new Refusal(403, `Only the author can ${action} this post.`)
  return post
}
