import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { roomOf } from '../frame/sockets'
import { notify } from '../notifications/notices'
import { showCard } from '../people/show'
import { viewingPage } from '../world/pages'
import { peopleOf } from '../world/people'
import { worldPart } from '../world/world'
import { maySee, visiblePost } from './access'
import { registerActivity } from './activity'
import { categories, foodCategories, productCategories } from './categories'
import { countPosts, homeFeed, postsOfPageOrContest, postsOfPerson } from './lists'
import { aboutPost, type Post } from './post'
import { postsOf } from './posts'
import { actorOf, faceOf, pageActor, reactionKinds } from './reactions'
import { showPost } from './show'
import { createPost, deletePost, editPost } from './write'

const hourMs = 60 * 60 * 1000

/** When each viewer's last view of a post was counted. Key: post and viewer. */
const looksOf = worldPart(() => new Map<string, number>())

function lookAt(call: Call) {
  const post = visiblePost(call)
  const viewer = call.viewer?.user_id ?? call.device?.id ?? call.request.ip
  const key = `${post.id} ${viewer}`
  const last = looksOf(call.world).get(key) ?? 0
  if (Date.now() - last >= hourMs) {
    looksOf(call.world).set(key, Date.now())
    post.views += 1
  }
  return { view_count: post.views }
}

function react(call: Call) {
  const post = visiblePost(call)
  const kind = call.choice('type', reactionKinds)
  const actor = actorOf(call)
  const isFirst = post.reactions.of(actor) === undefined
  post.reactions.set(actor, kind)
  if (kind && isFirst)
    notify(call.world, peopleOf(call.world).get(post.author), {
      type: 'POST_LIKE',
      ...aboutPost(post),
      actor: call.me.id,
      actingPage: faceOf(call.world, actor).page?.id,
    })
  return post.reactions.result(actor)
}

function reactToMedia(call: Call) {
  const isMeant = ({ id }: { id: number }) => String(id) === call.param('id')
  const post = postsOf(call.world).first(({ media }) => media.some(isMeant))
  const media = post && maySee(call.world, call.viewer, post) && post.media.find(isMeant)
  if (!media) throw new Refusal(404, 'This photo is not available.')
  const kind = call.choice('type', reactionKinds) ?? 'LIKE'
  const actor = actorOf(call)
  media.reactions.flip(actor, kind)
  return media.reactions.result(actor)
}

function reactors(call: Call) {
  const wanted = call.choice('type', reactionKinds)
  return visiblePost(call)
    .reactions.list()
    .filter(({ kind }) => !wanted || kind === wanted)
    .map(({ actor, kind }, index) => {
      const { page, person } = faceOf(call.world, actor)
      const entry = { id: index + 1, type: kind }
      if (person) {
        const user = showCard(call.world, person, call.viewer)
        return { ...entry, userId: user.user_id, user }
      }
      if (!page) return entry
      const { id, page_id, name, username, image, is_verified } = page
      return { ...entry, page: { id, page_id }, user: { name, username, image, is_verified } }
    })
}

export function register(server: Frame) {
  const show = (call: Call, post: Post) => showPost(call.world, post, call.viewer)
  server.outside.countPosts = countPosts

  server.get('/feed', { open: true }, homeFeed)
  server.get('/categories', { open: true }, () => categories)
  server.get('/food-categories', { open: true }, () => foodCategories)
  server.get('/product-categories', { open: true }, () => productCategories)

  server.get('/posts/user/:id', { open: true }, postsOfPerson)
  server.get('/posts', { open: true }, postsOfPageOrContest)
  server.get('v2/posts', { open: true }, postsOfPageOrContest)
  server.get('/posts/:id', { open: true }, (call) => {
    const page = viewingPage(call, 'pageId')
    const post = visiblePost(call)
    return showPost(call.world, post, call.viewer, page && pageActor(page.id))
  })

  server.post('v2/posts', (call) => show(call, createPost(call)))
  server.put('/posts/:id', (call) => show(call, editPost(call)))
  server.delete('/posts/:id', deletePost)

  server.post('/posts/:id/like', react)
  server.post('/posts/media/:id/like', reactToMedia)
  server.get('/posts/:id/likes', { open: true }, reactors)
  server.post('/posts/:id/view', { open: true }, lookAt)
  registerActivity(server)

  for (const event of ['join_post', 'leave_post'] as const)
    server.sockets.on(event, (visitor, payload) => {
      const post = postsOf(visitor.world).find(Number(payload))
      if (!post || !maySee(visitor.world, visitor.person, post)) return
      if (event === 'join_post') visitor.join(roomOf.post(post.id))
      else visitor.leave(roomOf.post(post.id))
    })

  server.staff.manage<Post>('post', {
    records: postsOf,
    changed: (world, post, before) => {
      const author = peopleOf(world).get(post.author)
      if (post.moderation_status === before.moderation_status) return
      const type = { PENDING: 'POST_REVIEW_REQUIRED', REJECTED: 'POST_BLOCKED' }[
        post.moderation_status as string
      ]
      if (type) notify(world, author, { type, ...aboutPost(post) })
    },
    show: (world, post) => showPost(world, post, peopleOf(world).get(post.author)),
  })
}
