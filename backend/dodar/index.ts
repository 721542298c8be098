import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { maySee } from '../posts/access'
import { hasVideo, type Post } from '../posts/post'
import { postsOf } from '../posts/posts'
import { showPost } from '../posts/show'
import { pagesOf } from '../world/pages'
import { relationsOf } from '../world/relations'

const score = (post: Post) => post.reactions.total() * 3 + post.shares * 5 + post.views / 100

function isFollowed({ world, viewer }: Call, post: Post): boolean {
  if (!viewer) return false
  if (post.page === undefined) return relationsOf(world).follows(viewer.id, post.author)
  return pagesOf(world).pages.get(post.page).followers.has(viewer.id)
}

/** The short videos that the viewer has not named as seen, best first. */
function shortVideos(call: Call, matches: (post: Post) => boolean = () => true) {
  const { world, viewer } = call
  const seen = new Set(call.texts('excludePostIds') ?? [])
  const isNew = (post: Post) => !seen.has(post.post_id) && !seen.has(String(post.id))
  const posts = postsOf(world)
    .where((post) => hasVideo(post) && isNew(post) && maySee(world, viewer, post) && matches(post))
    .sort((one, other) => score(other) - score(one))
  return call.paged(posts).map((post) => {
    const shown = showPost(world, post, viewer)
    const author = (shown.page ?? shown.user) as Record<string, unknown>
    return {
      ...shown,
      userDetails: {
        name: author.name,
        image: author.image,
        is_verified: author.is_verified,
        is_page: post.page !== undefined,
        userId: post.page ?? author.user_id,
        pageId: post.page,
      },
    }
  })
}

export function register(server: Frame) {
  server.get('v2/posts/feels', { open: true }, (call) => shortVideos(call))
  server.get('v2/posts/feels/following', { open: true }, (call) =>
    shortVideos(call, (post) => isFollowed(call, post)),
  )
}
