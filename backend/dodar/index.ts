import type { SponsoredMeta } from '../ads/campaign'
import { sponsoredFor } from '../ads/campaigns'
import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { Reply } from '../frame/refusal'
import { maySee } from '../posts/access'
import { hasVideo, type Post } from '../posts/post'
import { postsOf } from '../posts/posts'
import { showPost, showSponsored } from '../posts/show'
import { pagesOf } from '../world/pages'
import { relationsOf } from '../world/relations'
import { showSound, soundsOf } from './sounds'

/** One in this many videos is sponsored. */
const sponsoredEvery = 8

const claimReasons = [
  'I own this audio',
  'Used without permission',
  'Wrong owner attribution',
  'Other copyright issue',
] as const

const score = (post: Post) => post.reactions.total() * 3 + post.shares * 5 + post.views / 100

function isFollowed({ world, viewer }: Call, post: Post): boolean {
  if (!viewer) return false
  if (post.page === undefined) return relationsOf(world).follows(viewer.id, post.author)
  return pagesOf(world).pages.get(post.page).followers.has(viewer.id)
}

const videosFor = ({ world, viewer }: Call, matches: (post: Post) => boolean) =>
  postsOf(world)
    .where((post) => hasVideo(post) && maySee(world, viewer, post) && matches(post))
    .sort((one, other) => score(other) - score(one))

function showVideo({ world, viewer }: Call, post: Post, meta?: SponsoredMeta) {
  const shown: Record<string, unknown> = meta
    ? showSponsored(world, post, viewer, meta)
    : showPost(world, post, viewer)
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
}

/** Videos for Dodar, most popular first, with ads in between. Skips those in `excludePostIds`. */
function shortVideos(call: Call, matches: (post: Post) => boolean = () => true) {
  const seen = new Set(call.texts('excludePostIds') ?? [])
  const isNew = (post: Post) => !seen.has(post.post_id) && !seen.has(String(post.id))
  const posts = videosFor(call, (post) => isNew(post) && matches(post))
  const metas = sponsoredFor(call, 'feels')
  const paidFor = [...metas.keys()].flatMap((id) => posts.filter((post) => post.id === id))
  const list = posts.filter(({ id }) => !metas.has(id))
  for (let place = sponsoredEvery - 1; place < list.length; place += sponsoredEvery)
    list.splice(place, 0, ...paidFor.splice(0, 1))
  // Sponsored videos that did not fit in between come last.
  return call.paged([...list, ...paidFor]).map((post) => showVideo(call, post, metas.get(post.id)))
}

function listSounds(call: Call) {
  const { world, limit, offset } = call
  const search = (call.text('search') ?? call.text('q') ?? '').trim().toLowerCase()
  const sounds = soundsOf(world).where(({ title }) => title.toLowerCase().includes(search))
  return new Reply(
    call.paged(sounds).map((sound) => showSound(world, sound)),
    { beside: { hasMore: offset + limit < sounds.length } },
  )
}

function soundDetails(call: Call) {
  const sound = soundsOf(call.world).get(call.param('id'))
  const users = videosFor(call, ({ music }) => music === sound.id)
  return {
    music: showSound(call.world, sound),
    usagePosts: call.paged(users).map((post) => showPost(call.world, post, call.viewer)),
    usageCount: users.length,
  }
}

export function register(server: Frame) {
  server.get('v2/posts/feels', { open: true }, (call) => shortVideos(call))
  server.get('v2/posts/feels/following', { open: true }, (call) =>
    shortVideos(call, (post) => isFollowed(call, post)),
  )

  for (const path of ['/music/list', '/music/tracks', '/music'])
    server.get(path, { open: true }, listSounds)
  server.get('/music/:id/detail', { open: true }, soundDetails)
  server.post('/music/:id/claim', (call) => {
    const sound = soundsOf(call.world).get(call.param('id'))
    call.needed('reason')
    sound.claims.push({
      by: call.me.id,
      reason: call.choice('reason', claimReasons) as string,
      description: call.text('description'),
      contactInfo: call.text('contactInfo'),
    })
  })
  server.staff.manage('sound', { records: soundsOf, show: showSound })
}
