/*
 * Creates, shows, edits and follows pages, and registers the access routes and the staff editing
 * along with its own. Requests for a single page go through findVisiblePage, which hides it when
 * viewer and owner are blocked; edits then also need full_access. Handlers read the new values
 * first and write to the page last, so a refused value leaves the page unchanged. Answers are
 * serialized for the viewer, who may be a guest.
 */
import { findFreeUsername } from '../auth/accounts'
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { notify } from '../notifications/notices'
import { readCovers } from '../people/covers'
import { readUsername } from '../people/username'
import { newPage, type Page } from '../state/page'
import { pagesOf, requireRight, rightsFor } from '../state/pages'
import { peopleOf } from '../state/people'
import { relationsOf } from '../state/relations'
import { registerAccessRoutes } from './access'
import { serializePage } from './serialize'
import { makePagesEditable } from './staff'

const serializeForViewer = (call: Call, page: Page) => serializePage(call.state, page, call.viewer)

/**
 * Runs before the check of rights, so somebody blocked gets a 404 here and not the 403 of
 * requireRight. For guests the viewer's id is undefined.
 */
function findVisiblePage(call: Call): Page {
  const page = pagesOf(call.state).pages.get(call.param('id'))
  if (relationsOf(call.state).areBlocked(call.viewer?.id, page.owner))
    throw new HttpError(404, 'This page is not available.')
  return page
}

/**
 * Pairs each field with the function that reads it by name. Name, category, username and
 * social_links are left to the routes, which treat them differently on creation and on edit.
 */
function readPageChanges(call: Call): Partial<Page> {
  const readText = (name: string) => call.required(name).trim()
  return call.readChanges<Partial<Page>>({
    bio: readText,
    website: readText,
    location: readText,
    latitude: (name) => call.number(name),
    longitude: (name) => call.number(name),
  })
}

function readLinks(call: Call): Page['social_links'] {
  const links = call.json('social_links')
  // The ?. makes a null entry fail the test instead of throwing, so it ends in the 400 below.
  const isLink = (link: unknown): link is Page['social_links'][number] =>
    typeof (link as Page['social_links'][number] | null)?.platform === 'string' &&
    typeof (link as Page['social_links'][number] | null)?.url === 'string'
  if (!Array.isArray(links) || !links.every(isLink))
    throw new HttpError(400, 'The links could not be read.')
  // Copies just the two known properties, so extra ones in the request are not stored. An empty
  // list passes the check and clears the links.
  return links.map(({ platform, url }) => ({ platform, url }))
}

export function register(server: ApiServer) {
  server.post('/pages', (call) => {
    const { pages } = pagesOf(call.state)
    const name = call.required('name').trim()
    const changes = { ...readPageChanges(call), category: call.required('category').trim() }
    // The texts are read before this point, so an error in them comes before an id is taken or a
    // file is saved. Id 310 would give page_id pg-310 and the username argument page.310.
    const id = pages.newId()
    const cover = call.saveFile('cover_photo')
    const fields = {
      ...changes,
      id,
      page_id: `pg-${id}`,
      name,
      username: findFreeUsername(pages, name, `page.${id}`),
      owner: call.me.id,
      image: call.saveFile('image'),
      cover_photos: cover ? [cover] : [],
    }
    return serializeForViewer(call, pages.add(newPage(fields, new Date().toISOString())))
  })

  server.get('/pages/my-pages', (call) =>
    pagesOf(call.state)
      .pages.where((page) => rightsFor(call.state, call.me, page) !== undefined)
      .map((page) => serializeForViewer(call, page)),
  )
  server.get('/pages/:id', { allowsGuests: true }, (call) =>
    serializeForViewer(call, findVisiblePage(call)),
  )

  server.patch('/pages/:id', (call) => {
    const page = requireRight(call, findVisiblePage(call), 'full_access')
    // Spreading false adds no key, so a field that was not sent is missing from changes and keeps
    // its old value on the page.
    const changes: Partial<Page> = {
      ...readPageChanges(call),
      ...(call.has('name') && { name: call.required('name').trim() }),
      ...(call.has('category') && { category: call.text('category')?.trim() ?? '' }),
      ...(call.has('username') && {
        username: readUsername(call, pagesOf(call.state).pages, page),
      }),
      ...(call.has('social_links') && { social_links: readLinks(call) }),
    }
    const image = call.saveFile('image')
    // Object.assign skips an undefined source, so without an upload the old image stays.
    Object.assign(page, changes, image && { image })
    return serializeForViewer(call, page)
  })

  server.patch('/pages/:id/cover-photos', (call) => {
    const page = requireRight(call, findVisiblePage(call), 'full_access')
    page.cover_photos = readCovers(call, page.cover_photos)
    return serializeForViewer(call, page)
  })

  server.post('/pages/:id/follow', (call) => {
    const { state, me } = call
    const page = findVisiblePage(call)
    // Set.delete returns true if the person was a follower, so the same request switches between
    // following and not. The owner is notified only when a follow is added.
    if (page.followers.delete(me.id)) return followState(call, page)
    page.followers.add(me.id)
    const notice = { actor: me.id, page: page.id, recipient_page_id: page.id }
    notify(state, peopleOf(state).get(page.owner), { type: 'PAGE_FOLLOW', ...notice })
    return followState(call, page)
  })

  registerAccessRoutes(server)
  makePagesEditable(server)
}

/**
 * Call it after followers has changed, because flag and count are worked out afresh from the set.
 */
function followState(call: Call, page: Page) {
  const { isFollowing, followers_count } = serializeForViewer(call, page)
  return { isFollowing, followers_count }
}
