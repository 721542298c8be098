/*
 * Creates, changes and deletes posts from the fields and files of a call. Creating and editing
 * follow the same order: read everything, refuse what does not fit, and only then store media and
 * touch the state. Keep new checks in the first part, so that a refused call leaves no half-made
 * post behind. Videos are processed and donors notified last, since both need the finished post.
 */
import { contestsOf, isLive } from '../contests/contests'
import { findChosenSound } from '../dodar/sounds'
import type { Call } from '../frame/call'
import type { SentFile } from '../frame/forms'
import { HttpError } from '../frame/httpError'
import { toStoredUrl } from '../frame/urls'
import { notify } from '../notifications/notices'
import { distanceKm } from '../outside/distance'
import { readActingPage } from '../state/pages'
import { peopleOf } from '../state/people'
import type { ServerState } from '../state/serverState'
import { findOwnPost, findVisiblePost } from './access'
import { type Category, categories, findCategory, findCategoryInText } from './categories'
import { findContestEntry } from './contestRanking'
import { processVideos, readMedia, storeMedia } from './media'
import { type Layout, layouts, newPost, type Post, type PostType, visibilities } from './post'
import { postsOf } from './posts'
import { readBloodOrProductChanges, readBloodRequest, readProductRequest } from './requests'

/**
 * Inclusive: a donor at exactly 50 km is still notified.
 */
const maxDonorKm = 50

/** The type of a new post. "PHOTO" is accepted for ordinary posts, too. */
function readType(call: Call): PostType {
  const type = call.text('type') || 'NORMAL'
  if (type === 'PHOTO' || type === 'NORMAL') return 'NORMAL'
  // Searching the list instead of casting gives the result its exact type and leaves undefined for
  // unknown names.
  const knownType = (['FLICK_THE_MOMENT', 'BLOOD_REQUEST', 'DONATION_REQUEST'] as const).find(
    (candidate) => candidate === type,
  )
  if (!knownType) throw new HttpError(400, 'This kind of post is not known.')
  return knownType
}

/** The chosen layout; undefined for the default one. */
function readLayout(call: Call): Layout | undefined {
  // `option` counts only if `layout` is missing or empty. An unknown name is not refused but gives
  // the default.
  const layout = call.text('layout') || call.text('option')
  return layouts.find((candidate) => candidate === layout)
}

const requestCategories: Record<string, Pick<Category, 'id' | 'slug' | 'name'>> = {
  food: { id: 31, slug: 'food', name: 'Food' },
  essentials: { id: 70, slug: 'essentials', name: 'Essentials' },
}

const toCategoryRef = (category: Category | undefined) =>
  category && { id: category.id, slug: category.slug, name: category.name }

/**
 * For blood and donation requests the type decides: a donation is "food" unless "essentials" was
 * sent. Other posts take the category that was sent and, if that is not known, one found in the
 * text.
 */
function chooseCategory(call: Call, type: PostType, content: string): Post['category'] {
  const category = call.text('category')
  if (type === 'BLOOD_REQUEST') return toCategoryRef(findCategory(categories, 'blood'))
  if (type === 'DONATION_REQUEST')
    return requestCategories[category === 'essentials' ? category : 'food']
  return toCategoryRef(findCategory(categories, category) ?? findCategoryInText(content))
}

/** The `id` of the contest that a new post enters, if any. Refuses posts that may not take part. */
function readContestId(
  call: Call,
  post: Pick<Post, 'author' | 'page' | 'type'>,
  files: SentFile[],
) {
  const id = call.text('contestId')
  if (!id) return undefined
  const contest = contestsOf(call.state).get(id)
  if (!isLive(contest)) throw new HttpError(400, 'This contest is not open.')
  const hasVideoFile = files.some(({ mimeType }) => mimeType.startsWith('video/'))
  // One video makes the entry a VIDEO, even in a Flick. Everything else that is not a Flick counts
  // as PHOTO, even a post without files.
  const kind = hasVideoFile ? 'VIDEO' : post.type === 'FLICK_THE_MOMENT' ? 'FLICK' : 'PHOTO'
  // That is why files are required here: otherwise a text alone would pass as PHOTO. Contests for
  // "ALL" take posts without files, too.
  if (contest.allowedTypes !== 'ALL' && (contest.allowedTypes !== kind || files.length === 0))
    throw new HttpError(400, 'This contest does not take this kind of post.')
  if (findContestEntry(call.state, id, post))
    throw new HttpError(409, 'You have entered this contest already.')
  return contest.id
}

/** Notifies people near a blood request who have the requested blood group. */
function notifyDonors(state: ServerState, post: Post) {
  const { blood_group, latitude, longitude } = post.blood_request ?? {}
  // Compared with undefined, because 0 is a valid coordinate. Without a location nobody is
  // notified.
  if (latitude === undefined || longitude === undefined) return
  const noticeFields = {
    post: { post_id: post.post_id, content: post.content },
    actor: post.author,
    actingPage: post.page,
  }
  // Only the same group matches, not others that would be compatible: a request for A+ does not
  // reach donors with O-.
  for (const person of peopleOf(state).where((donor) => donor.blood_group === blood_group)) {
    if (person.latitude === undefined || person.longitude === undefined) continue
    const [personLocation, requestLocation] = [
      { lat: person.latitude, lon: person.longitude },
      { lat: latitude, lon: longitude },
    ]
    if (distanceKm(personLocation, requestLocation) <= maxDonorKm)
      notify(state, person, { type: 'BLOOD_REQUEST', ...noticeFields })
  }
}

export function createPost(call: Call): Post {
  const { state, me } = call
  const page = readActingPage(call, 'pageId', 'can_create_posts')
  const type = readType(call)
  const content = call.text('content') ?? ''
  // Goes through `findVisiblePost`, so that only a post the caller can see may be shared.
  const shared = call.text('sharedPostId')
    ? findVisiblePost(call, call.text('sharedPostId'))
    : undefined
  const fields = {
    author: me.id,
    page: page?.id,
    type,
    content,
    layout: readLayout(call),
    category: chooseCategory(call, type, content),
    visibility: call.choice('visibility', visibilities) ?? 'PUBLIC',
    blood_request: type === 'BLOOD_REQUEST' ? readBloodRequest(call) : undefined,
    product_request: type === 'DONATION_REQUEST' ? readProductRequest(call) : undefined,
    sharedPostId: shared?.id,
    music: findChosenSound(call, 'musicUrl')?.id,
  }
  const captions = call.texts('captions')
  const files = readMedia(call)
  // Needs `fields` for the author, page and type, and the files to tell which kind of entry it is.
  const contest = readContestId(call, fields, files)
  if (type === 'FLICK_THE_MOMENT' && files.length !== 2)
    throw new HttpError(400, 'A Flick needs a photo of each camera.')
  // Text of spaces only counts as empty. A share or a blood request says enough by itself, but a
  // donation request needs a text or a file.
  if (!content.trim() && files.length === 0 && !shared && !fields.blood_request)
    throw new HttpError(400, 'Please write something or add a photo.')

  const media = storeMedia(call, files, captions)
  const id = postsOf(state).newId()
  const post = newPost({
    ...fields,
    id,
    post_id: `po-${id}`,
    created_at: new Date().toISOString(),
    contest,
    // The app sends the back camera's photo first, but expects the front one first in responses.
    media: type === 'FLICK_THE_MOMENT' ? media.reverse() : media,
  })
  postsOf(state).add(post)
  // Counted only now, after all checks, so that a refused post does not raise the number of
  // shares.
  if (shared) shared.shares += 1
  processVideos(state, post)
  if (post.blood_request) notifyDonors(state, post)
  return post
}

/**
 * Fields that were not sent keep their values. The stored post is changed in place, so it needs no
 * new `add`.
 */
export function editPost(call: Call): Post {
  const post = findOwnPost(call, 'edit')
  const visibility = call.choice('visibility', visibilities)
  // Brought into the stored form because they are compared with the `url` of the post's media
  // below.
  const sentKeptUrls = call.texts('keptMedia')?.map(toStoredUrl)
  // Unlike in `createPost`, the text is not searched: a missing or unknown category leaves the old
  // one.
  const category = findCategory(categories, call.text('category'))
  const metadata = call.json('categoryMetadata')
  const pinned = call.flag('is_pinned')
  const content = call.text('content') ?? post.content
  const files = readMedia(call)
  const bloodOrProductChanges = readBloodOrProductChanges(call, post)

  // For a post with photos A and B: if B is listed and C is sent, B and C remain; if only C is
  // sent, it replaces both; if neither a list nor files are sent, A and B stay.
  const keptUrls = sentKeptUrls ?? (files.length > 0 ? [] : post.media.map(({ url }) => url))
  // Filtering the post's own media keeps their order and ignores addresses that do not belong to
  // it.
  const keptMedia = post.media.filter(({ url }) => keptUrls.includes(url))
  if (
    !content.trim() &&
    keptMedia.length + files.length === 0 &&
    !post.sharedPostId &&
    !post.blood_request
  )
    throw new HttpError(400, 'A post needs a text or a photo.')

  const newMedia = storeMedia(call, files)
  // `pinned` is compared with undefined so that false can unpin a post. A layout that was sent but
  // is not known resets the post to the default one.
  Object.assign(post, {
    content,
    media: [...keptMedia, ...newMedia],
    ...(visibility && { visibility }),
    ...(pinned !== undefined && { is_pinned: pinned }),
    ...((call.has('layout') || call.has('option')) && { layout: readLayout(call) }),
    ...(category && { category: toCategoryRef(category) }),
    ...(metadata !== undefined && { categoryMetadata: metadata }),
    ...bloodOrProductChanges,
  })
  // Pinning a post does not count as an edit.
  if (Object.keys(call.fields).some((name) => name !== 'is_pinned') || files.length > 0)
    post.updated_at = new Date().toISOString()
  // Only for new videos, so that changing a text does not process the kept ones again.
  if (newMedia.some(({ kind }) => kind === 'VIDEO')) processVideos(call.state, post)
  return post
}

/**
 * The record is only marked, not removed, so its id stays taken and the data that refers to it is
 * left as it is.
 */
export function deletePost(call: Call) {
  const post = findOwnPost(call, 'delete')
  post.moderation_status = 'DELETED'
}
