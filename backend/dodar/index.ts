/*
 * Serves the feeds of short videos and the sounds used in them. A feed is built in steps: visible
 * videos are filtered and sorted by popularity, sponsored ones are pulled out and put back at
 * fixed intervals, and only then is the page cut and serialized. Sound details use the same
 * visibility filter, so a viewer sees and counts only videos they may open. Everything is read
 * from the state of the call; the one thing written here is a claim on a sound.
 */
import type { SponsoredMeta } from '../ads/campaign'
import { findActiveAds } from '../ads/campaigns'
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HandlerResult } from '../frame/httpError'
import { maySeePost } from '../posts/access'
import { hasVideo, type Post } from '../posts/post'
import { postsOf } from '../posts/posts'
import { serializePost, serializeSponsoredPost } from '../posts/serialize'
import { pagesOf } from '../state/pages'
import { relationsOf } from '../state/relations'
import { serializeSound, soundsOf } from './sounds'

/** One in this many videos is sponsored. */
const sponsoredInterval = 8

const claimReasons = [
  'I own this audio',
  'Used without permission',
  'Wrong owner attribution',
  'Other copyright issue',
] as const

/**
 * With 10 reactions, 2 shares and 300 views this gives 30 + 10 + 3 = 43.
 */
const popularityOf = (post: Post) => post.reactions.total() * 3 + post.shares * 5 + post.views / 100

/**
 * Guests follow nobody, so their "following" feed is empty. A post of a page counts by the
 * followers of the page, not by whether the viewer follows its author.
 */
function isFollowed({ state, viewer }: Call, post: Post): boolean {
  if (!viewer) return false
  if (post.page === undefined) return relationsOf(state).follows(viewer.id, post.author)
  return pagesOf(state).pages.get(post.page).followers.has(viewer.id)
}

const findVisibleVideos = ({ state, viewer }: Call, matches: (post: Post) => boolean) =>
  postsOf(state)
    .where((post) => hasVideo(post) && maySeePost(state, viewer, post) && matches(post))
    .sort((a, b) => popularityOf(b) - popularityOf(a))

function serializeVideo({ state, viewer }: Call, post: Post, ad?: SponsoredMeta) {
  const postFields: Record<string, unknown> = ad
    ? serializeSponsoredPost(state, post, viewer, ad)
    : serializePost(state, post, viewer)
  // A post of a page is shown under the name and image of the page, not those of a person.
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
function listShortVideos(call: Call, matches: (post: Post) => boolean = () => true) {
  const excludedIds = new Set(call.texts('excludePostIds') ?? [])
  // The excluded ids may be of either kind, "do-2" or the number of the post as text.
  const isNotExcluded = (post: Post) =>
    !excludedIds.has(post.post_id) && !excludedIds.has(String(post.id))
  // Exclusion comes before the ads are picked, so a sponsored video that was already seen does not
  // return on the next request.
  const posts = findVisibleVideos(call, (post) => isNotExcluded(post) && matches(post))
  const adsByPost = findActiveAds(call, 'feels')
  // Keeps the order of the ads, not that of popularity. An ad whose video is hidden, excluded or
  // filtered out yields nothing.
  const sponsored = [...adsByPost.keys()].flatMap((id) => posts.filter((post) => post.id === id))
  const feed = posts.filter(({ id }) => !adsByPost.has(id))
  // Each insertion lengthens `feed`, so the length is read anew every round. With 14 ordinary
  // videos and 2 ads, the ads land on indexes 7 and 15. With only 7 ordinary videos the loop never
  // runs and the ads go last. Once the ads are used up, the splice inserts nothing.
  for (let index = sponsoredInterval - 1; index < feed.length; index += sponsoredInterval)
    feed.splice(index, 0, ...sponsored.splice(0, 1))
  // Sponsored videos that did not fit in between come last.
  return call
    .paginate([...feed, ...sponsored])
    .map((post) => serializeVideo(call, post, adsByPost.get(post.id)))
}

function listSounds(call: Call) {
  const { state, limit, offset } = call
  // Without a search term this is an empty text, which every title includes, so all sounds are
  // listed.
  const search = (call.text('search') ?? call.text('q') ?? '').trim().toLowerCase()
  const sounds = soundsOf(state).where(({ title }) => title.toLowerCase().includes(search))
  return new HandlerResult(
    call.paginate(sounds).map((sound) => serializeSound(state, sound)),
    { topLevelFields: { hasMore: offset + limit < sounds.length } },
  )
}

function getSoundDetails(call: Call) {
  const sound = soundsOf(call.state).get(call.param('id'))
  // The count is taken before paging, so it covers all visible videos and not just the page that
  // is sent.
  const videos = findVisibleVideos(call, ({ music }) => music === sound.id)
  return {
    music: serializeSound(call.state, sound),
    usagePosts: call.paginate(videos).map((post) => serializePost(call.state, post, call.viewer)),
    usageCount: videos.length,
  }
}

export function register(server: ApiServer) {
  server.get('v2/posts/feels', { allowsGuests: true }, (call) => listShortVideos(call))
  server.get('v2/posts/feels/following', { allowsGuests: true }, (call) =>
    listShortVideos(call, (post) => isFollowed(call, post)),
  )

  for (const path of ['/music/list', '/music/tracks', '/music'])
    server.get(path, { allowsGuests: true }, listSounds)
  server.get('/music/:id/detail', { allowsGuests: true }, getSoundDetails)
  server.post('/music/:id/claim', (call) => {
    const sound = soundsOf(call.state).get(call.param('id'))
    // Refuses a missing reason first, which is why the chosen reason can be treated as a string
    // below.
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
