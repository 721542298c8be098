/*
 * Connects posts to the server: it registers the routes for feeds, categories, single posts,
 * reactions and views, the socket events for following a post live, and the staff's editing of
 * posts. Requests about one post look it up through `findVisiblePost` or check `maySeePost`, so a
 * post that the viewer may not see is answered as unavailable. Reactions belong to an actor, which
 * is a person or a page.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { roomOf } from '../frame/sockets'
import { notify } from '../notifications/notices'
import { serializePersonSummary } from '../people/serialize'
import { readViewingPage } from '../state/pages'
import { peopleOf } from '../state/people'
import { defineData } from '../state/serverState'
import { findVisiblePost, maySeePost } from './access'
import { registerActivityRoutes } from './activity'
import { categories, foodCategories, productCategories } from './categories'
import { countPosts, listHomeFeed, listPostsOfPageOrContest, listPostsOfPerson } from './lists'
import { type Post, postNoticeFields } from './post'
import { postsOf } from './posts'
import { pageActor, reactionKinds, readActor, resolveActor } from './reactions'
import { serializePost } from './serialize'
import { createPost, deletePost, editPost } from './write'

const hourMs = 60 * 60 * 1000

/** When each viewer's last view of a post was counted. Key: post and viewer. */
const viewTimesOf = defineData(() => new Map<string, number>())

function countView(call: Call) {
  const post = findVisiblePost(call)
  // Signed-in viewers are recognised by their id, guests by their device or else by their IP
  // address. Guests who share an address and send no device count as one viewer.
  const viewerKey = call.viewer?.user_id ?? call.device?.id ?? call.request.ip
  const key = `${post.id} ${viewerKey}`
  const lastViewedAt = viewTimesOf(call.state).get(key) ?? 0
  // The time is saved only when a view counts, so the hour runs from the last counted view. Views
  // after 0, 50 and 70 minutes count twice: the first and the last. A first view compares with 0
  // and counts.
  if (Date.now() - lastViewedAt >= hourMs) {
    viewTimesOf(call.state).set(key, Date.now())
    post.views += 1
  }
  return { view_count: post.views }
}

function reactToPost(call: Call) {
  const post = findVisiblePost(call)
  const kind = call.choice('type', reactionKinds)
  const actor = readActor(call)
  // Must be read before `set` stores the new reaction. The author is notified of an actor's first
  // reaction, but not when the actor changes its kind.
  const isFirst = post.reactions.kindBy(actor) === undefined
  post.reactions.set(actor, kind)
  if (kind && isFirst)
    notify(call.state, peopleOf(call.state).get(post.author), {
      type: 'POST_LIKE',
      ...postNoticeFields(post),
      actor: call.me.id,
      actingPage: resolveActor(call.state, actor).page?.id,
    })
  return post.reactions.summaryFor(actor)
}

function reactToMedia(call: Call) {
  // The id in the path is a string, while media ids are numbers.
  const isRequested = ({ id }: { id: number }) => String(id) === call.param('id')
  const post = postsOf(call.state).findFirst(({ media }) => media.some(isRequested))
  // Stays falsy for an unknown photo and for one in a hidden post, so both get the same 404.
  const media = post && maySeePost(call.state, call.viewer, post) && post.media.find(isRequested)
  if (!media) throw new HttpError(404, 'This photo is not available.')
  // Without a type, the photo is liked. Sending a reaction here toggles it, unlike for posts,
  // where it is set.
  const kind = call.choice('type', reactionKinds) ?? 'LIKE'
  const actor = readActor(call)
  media.reactions.toggle(actor, kind)
  return media.reactions.summaryFor(actor)
}

function listReactions(call: Call) {
  const wantedKind = call.choice('type', reactionKinds)
  return findVisiblePost(call)
    .reactions.list()
    .filter(({ kind }) => !wantedKind || kind === wantedKind)
    .map(({ actor, kind }, index) => {
      const { page, person } = resolveActor(call.state, actor)
      // The id is only the position in the filtered list. It changes with the filter and with new
      // reactions, so it does not identify a reaction.
      const entry = { id: index + 1, type: kind }
      if (person) {
        const user = serializePersonSummary(call.state, person, call.viewer)
        return { ...entry, userId: user.user_id, user }
      }
      // An actor that resolves to neither a person nor a page keeps its entry, so the reaction
      // still appears in the list.
      if (!page) return entry
      const { id, page_id, name, username, image, is_verified } = page
      // A page also fills `user`, so clients can show its name and image in the same way as a
      // person's.
      return { ...entry, page: { id, page_id }, user: { name, username, image, is_verified } }
    })
}

export function register(server: ApiServer) {
  const serializeForViewer = (call: Call, post: Post) =>
    serializePost(call.state, post, call.viewer)
  // Hands the count to the code that serializes people, which calls it through `state.services`.
  // It must be set before a person is serialized.
  server.services.countPosts = countPosts

  server.get('/feed', { allowsGuests: true }, listHomeFeed)
  server.get('/categories', { allowsGuests: true }, () => categories)
  server.get('/food-categories', { allowsGuests: true }, () => foodCategories)
  server.get('/product-categories', { allowsGuests: true }, () => productCategories)

  server.get('/posts/user/:id', { allowsGuests: true }, listPostsOfPerson)
  server.get('/posts', { allowsGuests: true }, listPostsOfPageOrContest)
  server.get('v2/posts', { allowsGuests: true }, listPostsOfPageOrContest)
  server.get('/posts/:id', { allowsGuests: true }, (call) => {
    const page = readViewingPage(call, 'pageId')
    const post = findVisiblePost(call)
    // Somebody who views as a page has the post serialized with that page as the actor; otherwise
    // no actor is passed.
    return serializePost(call.state, post, call.viewer, page && pageActor(page.id))
  })

  server.post('v2/posts', (call) => serializeForViewer(call, createPost(call)))
  server.put('/posts/:id', (call) => serializeForViewer(call, editPost(call)))
  server.delete('/posts/:id', deletePost)

  server.post('/posts/:id/like', reactToPost)
  server.post('/posts/media/:id/like', reactToMedia)
  server.get('/posts/:id/likes', { allowsGuests: true }, listReactions)
  server.post('/posts/:id/view', { allowsGuests: true }, countView)
  registerActivityRoutes(server)

  for (const event of ['join_post', 'leave_post'] as const)
    server.sockets.on(event, (client, payload) => {
      const post = postsOf(client.state).find(Number(payload))
      // Unknown and hidden posts are ignored without an answer. This check keeps viewers out of
      // the rooms of posts they may not see.
      if (!post || !maySeePost(client.state, client.person, post)) return
      if (event === 'join_post') client.join(roomOf.post(post.id))
      else client.leave(roomOf.post(post.id))
    })

  server.staff.makeEditable<Post>('post', {
    records: postsOf,
    onChange: (state, post, before) => {
      const author = peopleOf(state).get(post.author)
      // Other edits by the staff, and saving the same status again, send no notice.
      if (post.moderation_status === before.moderation_status) return
      // Only these two statuses have a notice. For others, such as `APPROVED`, the lookup gives
      // undefined and nothing is sent.
      const type = { PENDING: 'POST_REVIEW_REQUIRED', REJECTED: 'POST_BLOCKED' }[
        post.moderation_status as string
      ]
      if (type) notify(state, author, { type, ...postNoticeFields(post) })
    },
    // Staff have no viewer of their own here, so the post is serialized as its author would see
    // it.
    serialize: (state, post) => serializePost(state, post, peopleOf(state).get(post.author)),
  })
}
