import { findActiveAds } from '../ads/campaigns'
import type { Call } from '../frame/call'
import { byNewest } from '../frame/records'
import { distanceKm } from '../outside/distance'
import { pagesOf } from '../world/pages'
import { peopleOf } from '../world/people'
import type { World } from '../world/world'
import { maySee } from './access'
import { idsWithChildren } from './categories'
import { type Post, postTypes } from './post'
import { postsOf } from './posts'
import { serializePost, serializeSponsored } from './serialize'

const nearbyKm = 50
/** In the unfiltered feed, one in this many posts is sponsored. */
const sponsoredEvery = 12

/** The matching posts that the viewer may see, newest first. */
export const visiblePosts = (call: Call, matches: (post: Post) => boolean): Post[] =>
  postsOf(call.world)
    .where((post) => matches(post) && maySee(call.world, call.viewer, post))
    .sort(byNewest)

/** The location of a blood request or an offer, or else of the post's author. */
function locationOf(world: World, post: Post): { lat: number; lon: number } | undefined {
  const author = post.page ? pagesOf(world).pages.get(post.page) : peopleOf(world).get(post.author)
  const { latitude, longitude } =
    [post.blood_request, post.product_request, author].find((place) => place?.latitude) ?? {}
  return latitude === undefined || longitude === undefined
    ? undefined
    : { lat: latitude, lon: longitude }
}

function findNearby(world: World, posts: Post[], center: { lat: number; lon: number }): Post[] {
  const distances = posts.map((post) => {
    const location = locationOf(world, post)
    return { post, km: location ? distanceKm(location, center) : Number.POSITIVE_INFINITY }
  })
  return distances
    .filter(({ km }) => km <= nearbyKm)
    .sort((a, b) => a.km - b.km)
    .map(({ post }) => post)
}

function insertSponsored(posts: Post[], sponsored: Post[]): Post[] {
  if (sponsored.length === 0) return posts
  const mixed: Post[] = []
  for (const post of posts) {
    mixed.push(post)
    if (mixed.length % sponsoredEvery !== sponsoredEvery - 1) continue
    const adNumber = Math.floor(mixed.length / sponsoredEvery)
    mixed.push(sponsored[adNumber % sponsored.length] as Post)
  }
  return mixed
}

export function homeFeed(call: Call) {
  const { world, viewer } = call
  const type = call.choice('type', postTypes)
  const wantedCategories = idsWithChildren(call.texts('categoryIds') ?? [])
  const hiddenCategories = idsWithChildren(viewer?.feed_filter_categories ?? [])
  const [lat, lon] = [call.number('latitude'), call.number('longitude')]
  const isNearby = lat !== undefined && lon !== undefined

  const isUnfiltered = !type && !wantedCategories.size && !isNearby
  // Only the unfiltered feed has ads. In filtered ones, promoted posts appear as ordinary posts.
  const adsByPost = isUnfiltered ? findActiveAds(call, 'feed') : undefined
  const posts = visiblePosts(
    call,
    (post) =>
      !adsByPost?.has(post.id) &&
      (!type || post.type === type) &&
      (!wantedCategories.size || wantedCategories.has(post.category?.id ?? 0)) &&
      !hiddenCategories.has(post.category?.id ?? 0),
  )
  const sponsored = [...(adsByPost?.keys() ?? [])]
    .map((id) => postsOf(world).get(id))
    .filter((post) => maySee(world, viewer, post))
  const feed = isNearby ? findNearby(world, posts, { lat, lon }) : insertSponsored(posts, sponsored)
  return call.paginate(feed).map((post) => {
    const ad = adsByPost?.get(post.id)
    return ad ? serializeSponsored(world, post, viewer, ad) : serializePost(world, post, viewer)
  })
}

/** The posts of a person, page or contest: pinned ones first, then the newest. */
function listPosts(call: Call, matches: (post: Post) => boolean) {
  const category = call.text('category')?.toLowerCase()
  const posts = visiblePosts(
    call,
    (post) => matches(post) && (!category || post.category?.slug === category),
  )
  const ordered = [
    ...posts.filter((post) => post.is_pinned),
    ...posts.filter((post) => !post.is_pinned),
  ]
  return call.paginate(ordered).map((post) => serializePost(call.world, post, call.viewer))
}

export function postsOfPerson(call: Call) {
  const person = peopleOf(call.world).get(call.param('id'))
  return listPosts(call, (post) => post.author === person.id && post.page === undefined)
}

export function postsOfPageOrContest(call: Call) {
  if (call.text('contestId'))
    return listPosts(call, (post) => post.contest === call.text('contestId'))
  const page = pagesOf(call.world).pages.get(call.required('pageId'))
  return listPosts(call, (post) => post.page === page.id)
}

/** How many approved posts a person or page has. */
export const countPosts = (world: World, owner: { person: number } | { page: number }): number =>
  postsOf(world).where(
    (post) =>
      post.moderation_status === 'APPROVED' &&
      ('page' in owner ? post.page === owner.page : !post.page && post.author === owner.person),
  ).length
