import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { hasPagePermission, pagesOf } from '../state/pages'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import { relationsOf } from '../state/relations'
import type { ServerState } from '../state/serverState'
import type { Post } from './post'
import { postsOf } from './posts'

/** Whether the post is the person's own, or of a page for which they may create posts. */
export function isOwnPost(state: ServerState, viewer: Person | undefined, post: Post): boolean {
  if (!viewer) return false
  if (post.page === undefined) return post.author === viewer.id
  return hasPagePermission(state, viewer, pagesOf(state).pages.get(post.page), 'can_create_posts')
}

function isInAudience(state: ServerState, viewer: Person | undefined, post: Post): boolean {
  const relations = relationsOf(state)
  if (post.page !== undefined) {
    const page = pagesOf(state).pages.get(post.page)
    return post.visibility === 'PUBLIC' || (viewer !== undefined && page.followers.has(viewer.id))
  }
  const areFriends = viewer !== undefined && relations.areFriends(viewer.id, post.author)
  if (areFriends) return true
  if (post.visibility === 'FRIENDS') return false
  const isPrivate = peopleOf(state).get(post.author).is_private_profile
  return !isPrivate || (viewer !== undefined && relations.follows(viewer.id, post.author))
}

export function maySeePost(state: ServerState, viewer: Person | undefined, post: Post): boolean {
  if (isOwnPost(state, viewer, post)) return post.moderation_status !== 'DELETED'
  return (
    post.moderation_status === 'APPROVED' &&
    post.media_processing_status === 'READY' &&
    post.visibility !== 'PRIVATE' &&
    !relationsOf(state).areBlocked(viewer?.id, post.author) &&
    isInAudience(state, viewer, post)
  )
}

/** The post with this id. Answers 404 if the viewer may not see it. */
export function findVisiblePost(call: Call, id: string | undefined = call.param('id')): Post {
  const post = postsOf(call.state).get(id)
  if (!maySeePost(call.state, call.viewer, post))
    throw new HttpError(404, 'This post is not available.')
  return post
}

/** The caller's own post, by the id in the path. `action`: a verb for the error, such as "edit". */
export function findOwnPost(call: Call, action: string): Post {
  const post = findVisiblePost(call)
  if (!isOwnPost(call.state, call.me, post))
    throw new HttpError(403, `Only the author can ${action} this post.`)
  return post
}
