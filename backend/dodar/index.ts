import type { SponsoredMeta } from '../ads/campaign'
import { findActiveAds } from '../ads/campaigns'
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { Reply } from '../frame/refusal'
import { maySee } from '../posts/access'
import { hasVideo, type Post } from '../posts/post'
import { postsOf } from '../posts/posts'
import { serializePost, serializeSponsored } from '../posts/serialize'
import { pagesOf } from '../world/pages'
import { relationsOf } from '../world/relations'
import { serializeSound, soundsOf } from './sounds'

/** One in this many videos is sponsored. */
const sponsoredEvery = 8

const claimReasons = [
  'I own this audio',
  'Used without permission',
  'Wrong owner attribution',
  'Other copyright issue',
] as const

const popularity = (post: Post) => post.reactions.total() * 3 + post.shares * 5 + post.views / 100

function isFollowed({ world, viewer }: Call, post: Post): boolean {
  if (!viewer) return false
  if (post.page === undefined) return relationsOf(world).follows(viewer.id, post.author)
  return pagesOf(world).pages.get(post.page).followers.has(viewer.id)
}

const videosFor = ({ world, viewer }: Call, matches: (post: Post) => boolean) =>
  postsOf(world)
    .where((post) => hasVideo(post) && maySee(world, viewer, post) && matches(post))
    .sort((a, b) => popularity(b) - popularity(a))

function serializeVideo({ world, viewer }: Call, post: Post, ad?: SponsoredMeta) {
  const postFields: Record<string, unknown> = ad
    ? serializeSponsored(world, post, viewer, ad)
    : serializePost(world, post, viewer)
  const author = (postFields.page ?? postFields.user) as Record<string, unknown>
  return {
    ...postFields,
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
  const adsByPost = findActiveAds(call, 'feels')
  const sponsored = [...adsByPost.keys()].flatMap((id) => posts.filter((post) => post.id === id))
  const list = posts.filter(({ id }) => !adsByPost.has(id))
  for (let index = sponsoredEvery - 1; index < list.length; index += sponsoredEvery)
    list.splice(index, 0, ...sponsored.splice(0, 1))
  // Sponsored videos that did not fit in between come last.
  return call
    .paginate([...list, ...sponsored])
    .map((post) => serializeVideo(call, post, adsByPost.get(post.id)))
}

function listSounds(call: Call) {
  const { world, limit, offset } = call
  const search = (call.text('search') ?? call.text('q') ?? '').trim().toLowerCase()
  const sounds = soundsOf(world).where(({ title }) => title.toLowerCase().includes(search))
  return new Reply(
    call.paginate(sounds).map((sound) => serializeSound(world, sound)),
    { extraFields: { hasMore: offset + limit < sounds.length } },
  )
}

function soundDetails(call: Call) {
  const sound = soundsOf(call.world).get(call.param('id'))
  const videos = videosFor(call, ({ music }) => music === sound.id)
  return {
    music: serializeSound(call.world, sound),
    usagePosts: call.paginate(videos).map((post) => serializePost(call.world, post, call.viewer)),
    usageCount: videos.length,
  }
}

export function register(server: ApiServer) {
  server.get('v2/posts/feels', { allowsGuests: true }, (call) => shortVideos(call))
  server.get('v2/posts/feels/following', { allowsGuests: true }, (call) =>
    shortVideos(call, (post) => isFollowed(call, post)),
  )

  for (const path of ['/music/list', '/music/tracks', '/music'])
    server.get(path, { allowsGuests: true }, listSounds)
  server.get('/music/:id/detail', { allowsGuests: true }, soundDetails)
  server.post('/music/:id/claim', (call) => {
    const sound = soundsOf(call.world).get(call.param('id'))
    call.required('reason')
    sound.claims.push({
      by: call.me.id,
      reason: call.choice('reason', claimReasons) as string,
      description: call.text('description'),
      contactInfo: call.text('contactInfo'),
    })
  })
  server.staff.makeEditable('sound', { records: soundsOf, serialize: serializeSound })
}
