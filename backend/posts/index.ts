import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { Refusal } from '../frame/refusal'
import { roomOf } from '../frame/sockets'
import { notify } from '../notifications/notices'
import { serializeCard } from '../people/serialize'
import { readViewingPage } from '../world/pages'
import { peopleOf } from '../world/people'
import { defineData } from '../world/world'
import { maySee, visiblePost } from './access'
import { registerActivity } from './activity'
import { categories, foodCategories, productCategories } from './categories'
import { countPosts, homeFeed, postsOfPageOrContest, postsOfPerson } from './lists'
import { type Post, postNoticeFields } from './post'
import { postsOf } from './posts'
import { pageActor, reactionKinds, readActor, resolveActor } from './reactions'
import { serializePost } from './serialize'
import { createPost, deletePost, editPost } from './write'

const hourMs = 60 * 60 * 1000

/** When each viewer's last view of a post was counted. Key: post and viewer. */
const viewTimesOf = defineData(() => new Map<string, number>())

function countView(call: Call) {
  const post = visiblePost(call)
  const viewer = call.viewer?.user_id ?? call.device?.id ?? call.request.ip
  const key = `${post.id} ${viewer}`
  const lastViewedAt = viewTimesOf(call.world).get(key) ?? 0
  if (Date.now() - lastViewedAt >= hourMs) {
    viewTimesOf(call.world).set(key, Date.now())
    post.views += 1
  }
  return { view_count: post.views }
}

function react(call: Call) {
  const post = visiblePost(call)
  const kind = call.choice('type', reactionKinds)
  const actor = readActor(call)
  const isFirst = post.reactions.of(actor) === undefined
  post.reactions.set(actor, kind)
  if (kind && isFirst)
    notify(call.world, peopleOf(call.world).get(post.author), {
      type: 'POST_LIKE',
      ...postNoticeFields(post),
      actor: call.me.id,
      actingPage: resolveActor(call.world, actor).page?.id,
    })
  return post.reactions.result(actor)
}

function reactToMedia(call: Call) {
  const isRequested = ({ id }: { id: number }) => String(id) === call.param('id')
  const post = postsOf(call.world).findFirst(({ media }) => media.some(isRequested))
  const media = post && maySee(call.world, call.viewer, post) && post.media.find(isRequested)
  if (!media) throw new Refusal(404, 'This photo is not available.')
  const kind = call.choice('type', reactionKinds) ?? 'LIKE'
  const actor = readActor(call)
  media.reactions.toggle(actor, kind)
  return media.reactions.result(actor)
}

function listReactions(call: Call) {
  const wantedKind = call.choice('type', reactionKinds)
  return visiblePost(call)
    .reactions.list()
    .filter(({ kind }) => !wantedKind || kind === wantedKind)
    .map(({ actor, kind }, index) => {
      const { page, person } = resolveActor(call.world, actor)
      const entry = { id: index + 1, type: kind }
      if (person) {
        const user = serializeCard(call.world, person, call.viewer)
        return { ...entry, userId: user.user_id, user }
      }
      if (!page) return entry
      const { id, page_id, name, username, image, is_verified } = page
      return { ...entry, page: { id, page_id }, user: { name, username, image, is_verified } }
    })
}

export function register(server: ApiServer) {
  const serialize = (call: Call, post: Post) => serializePost(call.world, post, call.viewer)
  server.services.countPosts = countPosts

  server.get('/feed', { allowsGuests: true }, homeFeed)
  server.get('/categories', { allowsGuests: true }, () => categories)
  server.get('/food-categories', { allowsGuests: true }, () => foodCategories)
  server.get('/product-categories', { allowsGuests: true }, () => productCategories)

  server.get('/posts/user/:id', { allowsGuests: true }, postsOfPerson)
  server.get('/posts', { allowsGuests: true }, postsOfPageOrContest)
  server.get('v2/posts', { allowsGuests: true }, postsOfPageOrContest)
  server.get('/posts/:id', { allowsGuests: true }, (call) => {
    const page = readViewingPage(call, 'pageId')
    const post = visiblePost(call)
    return serializePost(call.world, post, call.viewer, page && pageActor(page.id))
  })

  server.post('v2/posts', (call) => serialize(call, createPost(call)))
  server.put('/posts/:id', (call) => serialize(call, editPost(call)))
  server.delete('/posts/:id', deletePost)

  server.post('/posts/:id/like', react)
  server.post('/posts/media/:id/like', reactToMedia)
  server.get('/posts/:id/likes', { allowsGuests: true }, listReactions)
  server.post('/posts/:id/view', { allowsGuests: true }, countView)
  registerActivity(server)

  for (const event of ['join_post', 'leave_post'] as const)
    server.sockets.on(event, (client, payload) => {
      const post = postsOf(client.world).find(Number(payload))
      if (!post || !maySee(client.world, client.person, post)) return
      if (event === 'join_post') client.join(roomOf.post(post.id))
      else client.leave(roomOf.post(post.id))
    })

  server.staff.makeEditable<Post>('post', {
    records: postsOf,
    onChange: (world, post, before) => {
      const author = peopleOf(world).get(post.author)
      if (post.moderation_status === before.moderation_status) return
      const type = { PENDING: 'POST_REVIEW_REQUIRED', REJECTED: 'POST_BLOCKED' }[
        post.moderation_status as string
      ]
      if (type) notify(world, author, { type, ...postNoticeFields(post) })
    },
    serialize: (world, post) => serializePost(world, post, peopleOf(world).get(post.author)),
  })
}
