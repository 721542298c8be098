/*
 * Picks and orders the posts for the home feed and for the lists of a person, page or contest, and
 * counts an owner's posts. The lists start from `findVisiblePosts`, which applies the access check
 * and the newest-first order, then rearrange the result, paginate it and serialize what is left.
 * The count skips the access check and looks at approval instead, so it can differ from the length
 * of a list.
 */
import { findActiveAds } from '../ads/campaigns'
import type { Call } from '../frame/call'
import { byNewest } from '../frame/records'
import { distanceKm } from '../outside/distance'
import { pagesOf } from '../state/pages'
import { peopleOf } from '../state/people'
import type { ServerState } from '../state/serverState'
import { maySeePost } from './access'
import { includeSubcategories } from './categories'
import { type Post, postTypes } from './post'
import { postsOf } from './posts'
import { serializePost, serializeSponsoredPost } from './serialize'

const nearbyKm = 50
/** In the unfiltered feed, one in this many posts is sponsored. */
const sponsoredInterval = 12

/** The matching posts that the viewer may see, newest first. */
export const findVisiblePosts = (call: Call, matches: (post: Post) => boolean): Post[] =>
  postsOf(call.state)
    .where((post) => matches(post) && maySeePost(call.state, call.viewer, post))
    .sort(byNewest)

/** The location of a blood request or an offer, or else of the post's author. */
function locationOf(state: ServerState, post: Post): { lat: number; lon: number } | undefined {
  // A post made as a page still has a person as its `author`, so `page` is checked first.
  const author = post.page ? pagesOf(state).pages.get(post.page) : peopleOf(state).get(post.author)
  // Both coordinates come from the same record, so the latitude of a request is never combined
  // with the longitude of its author.
  const { latitude, longitude } =
    [post.blood_request, post.product_request, author].find((place) => place?.latitude) ?? {}
  return latitude === undefined || longitude === undefined
    ? undefined
    : { lat: latitude, lon: longitude }
}

/**
 * Measures each distance once, before filtering and sorting. The result is nearest first instead
 * of newest first; posts at equal distances keep their earlier order, as the sort is stable.
 */
function findNearby(
  state: ServerState,
  posts: Post[],
  center: { lat: number; lon: number },
): Post[] {
  const distances = posts.map((post) => {
    const location = locationOf(state, post)
    // Infinity fails the `nearbyKm` check, so a post without a location drops out.
    return { post, km: location ? distanceKm(location, center) : Number.POSITIVE_INFINITY }
  })
  return distances
    .filter(({ km }) => km <= nearbyKm)
    .sort((a, b) => a.km - b.km)
    .map(({ post }) => post)
}

function insertSponsoredPosts(posts: Post[], sponsored: Post[]): Post[] {
  if (sponsored.length === 0) return posts
  const mixed: Post[] = []
  for (const post of posts) {
    mixed.push(post)
    // Goes on only when the next place is a multiple of 12. At length 11, ad 0 takes place 12; at
    // length 23, ad 1 takes place 24. With two ads, place 36 gets ad 0 again, as 2 % 2 is 0.
    if (mixed.length % sponsoredInterval !== sponsoredInterval - 1) continue
    const adNumber = Math.floor(mixed.length / sponsoredInterval)
    mixed.push(sponsored[adNumber % sponsored.length] as Post)
  }
  return mixed
}

export function listHomeFeed(call: Call) {
  const { state, viewer } = call
  const type = call.choice('type', postTypes)
  const wantedCategoryIds = includeSubcategories(call.texts('categoryIds') ?? [])
  const hiddenCategoryIds = includeSubcategories(viewer?.feed_filter_categories ?? [])
  const [lat, lon] = [call.number('latitude'), call.number('longitude')]
  // One coordinate alone is ignored: the feed then stays in its normal order.
  const isNearby = lat !== undefined && lon !== undefined

  const isUnfiltered = !type && !wantedCategoryIds.size && !isNearby
  // Only the unfiltered feed has ads. In filtered ones, promoted posts appear as ordinary posts.
  const adsByPost = isUnfiltered ? findActiveAds(call, 'feed') : undefined
  // Posts with an active ad are left out because they come back through `sponsored`; otherwise
  // they would show up as ordinary posts too. A post without a category is looked up as id 0.
  const posts = findVisiblePosts(
    call,
    (post) =>
      !adsByPost?.has(post.id) &&
      (!type || post.type === type) &&
      (!wantedCategoryIds.size || wantedCategoryIds.has(post.category?.id ?? 0)) &&
      !hiddenCategoryIds.has(post.category?.id ?? 0),
  )
  const sponsored = [...(adsByPost?.keys() ?? [])]
    .map((id) => postsOf(state).get(id))
    .filter((post) => maySeePost(state, viewer, post))
  const feed = isNearby
    ? findNearby(state, posts, { lat, lon })
    : insertSponsoredPosts(posts, sponsored)
  // Pages are cut after the ads are mixed in, so ad places count from the start of the whole feed,
  // not of each page.
  return call.paginate(feed).map((post) => {
    const ad = adsByPost?.get(post.id)
    return ad ? serializeSponsoredPost(state, post, viewer, ad) : serializePost(state, post, viewer)
  })
}

/** The posts of a person, page or contest: pinned ones first, then the newest. */
function listPosts(call: Call, matches: (post: Post) => boolean) {
  const category = call.text('category')?.toLowerCase()
  const posts = findVisiblePosts(
    call,
    (post) => matches(post) && (!category || post.category?.slug === category),
  )
  const ordered = [
    ...posts.filter((post) => post.is_pinned),
    ...posts.filter((post) => !post.is_pinned),
  ]
  return call.paginate(ordered).map((post) => serializePost(call.state, post, call.viewer))
}

export function listPostsOfPerson(call: Call) {
  const person = peopleOf(call.state).get(call.param('id'))
  // Posts that the person wrote as a page belong to the list of that page.
  return listPosts(call, (post) => post.author === person.id && post.page === undefined)
}

export function listPostsOfPageOrContest(call: Call) {
  // `contestId` wins over `pageId`. It is compared without a lookup, so an id that no post has
  // gives an empty list.
  if (call.text('contestId'))
    return listPosts(call, (post) => post.contest === call.text('contestId'))
  const page = pagesOf(call.state).pages.get(call.required('pageId'))
  return listPosts(call, (post) => post.page === page.id)
}

/** How many approved posts a person or page has. */
export const countPosts = (
  state: ServerState,
  owner: { person: number } | { page: number },
): number =>
  postsOf(state).where(
    (post) =>
      post.moderation_status === 'APPROVED' &&
      ('page' in owner ? post.page === owner.page : !post.page && post.author === owner.person),
  ).length
