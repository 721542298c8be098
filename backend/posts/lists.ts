import { sponsoredFor } from '../ads/campaigns'
import type { Call } from '../frame/call'
import { newestFirst } from '../frame/records'
import { distanceKm } from '../outside/distance'
import { pagesOf } from '../world/pages'
import { peopleOf } from '../world/people'
import type { World } from '../world/world'
import { maySee } from './access'
import { familyIds } from './categories'
import { type Post, postTypes } from './post'
import { postsOf } from './posts'
import { showPost, showSponsored } from './show'

const nearbyKm = 50
/** In the unfiltered feed, one in this many posts is sponsored. */
const sponsoredEvery = 12

/** The matching posts that the viewer may see, newest first. */
export const visiblePosts = (call: Call, matches: (post: Post) => boolean): Post[] =>
  postsOf(call.world)
    .where((post) => matches(post) && maySee(call.world, call.viewer, post))
    .sort(newestFirst)

/** The location of a blood request or an offer, or else of the post's author. */
function placeOf(world: World, post: Post): { lat: number; lon: number } | undefined {
  const author = post.page ? pagesOf(world).pages.get(post.page) : peopleOf(world).get(post.author)
  const { latitude, longitude } =
    [post.blood_request, post.product_request, author].find((place) => place?.latitude) ?? {}
  return latitude === undefined || longitude === undefined
    ? undefined
    : { lat: latitude, lon: longitude }
}

function nearestFirst(world: World, posts: Post[], here: { lat: number; lon: number }): Post[] {
  const distances = posts.map((post) => {
    const place = placeOf(world, post)
    return { post, km: place ? distanceKm(place, here) : Number.POSITIVE_INFINITY }
  })
  return distances
    .filter(({ km }) => km <= nearbyKm)
    .sort((one, other) => one.km - other.km)
    .map(({ post }) => post)
}

function withSponsored(posts: Post[], sponsored: Post[]): Post[] {
  if (sponsored.length === 0) return posts
  const mixed: Post[] = []
  for (const post of posts) {
    mixed.push(post)
    if (mixed.length % sponsoredEvery !== sponsoredEvery - 1) continue
    const turn = Math.floor(mixed.length / sponsoredEvery)
    mixed.push(sponsored[turn % sponsored.length] as Post)
  }
  return mixed
}

export function homeFeed(call: Call) {
  const { world, viewer } = call
  const type = call.choice('type', postTypes)
  const wanted = familyIds(call.texts('categoryIds') ?? [])
  const unwanted = familyIds(viewer?.feed_filter_categories ?? [])
  const [lat, lon] = [call.number('latitude'), call.number('longitude')]
  const isNearby = lat !== undefined && lon !== undefined

  const isGeneral = !type && !wanted.size && !isNearby
  // Only the unfiltered feed has ads. In filtered ones, promoted posts appear as ordinary posts.
  const paidFor = isGeneral ? sponsoredFor(call, 'feed') : undefined
  const posts = visiblePosts(
    call,
    (post) =>
      !paidFor?.has(post.id) &&
      (!type || post.type === type) &&
      (!wanted.size || wanted.has(post.category?.id ?? 0)) &&
      !unwanted.has(post.category?.id ?? 0),
  )
  const sponsored = [...(paidFor?.keys() ?? [])]
    .map((id) => postsOf(world).get(id))
    .filter((post) => maySee(world, viewer, post))
  const feed = isNearby ? nearestFirst(world, posts, { lat, lon }) : withSponsored(posts, sponsored)
  return call.paged(feed).map((post) => {
    const meta = paidFor?.get(post.id)
    return meta ? showSponsored(world, post, viewer, meta) : showPost(world, post, viewer)
  })
}

/** The posts of a person, page or contest: pinned ones first, then the newest. */
function listOf(call: Call, matches: (post: Post) => boolean) {
  const category = call.text('category')?.toLowerCase()
  const posts = visiblePosts(
    call,
    (post) => matches(post) && (!category || post.category?.slug === category),
  )
  const ordered = [
    ...posts.filter((post) => post.is_pinned),
    ...posts.filter((post) => !post.is_pinned),
  ]
  return call.paged(ordered).map((post) => showPost(call.world, post, call.viewer))
}

export function postsOfPerson(call: Call) {
  const person = peopleOf(call.world).get(call.param('id'))
  return listOf(call, (post) => post.author === person.id && post.page === undefined)
}

export function postsOfPageOrContest(call: Call) {
  if (call.text('contestId')) return listOf(call, (post) => post.contest === call.text('contestId'))
  const page = pagesOf(call.world).pages.get(call.needed('pageId'))
  return listOf(call, (post) => post.page === page.id)
}

/** How many approved posts a person or page has. */
export const countPosts = (world: World, owner: { person: number } | { page: number }): number =>
  postsOf(world).where(
    (post) =>
      post.moderation_status === 'APPROVED' &&
      ('page' in owner ? post.page === owner.page : !post.page && post.author === owner.person),
  ).length
