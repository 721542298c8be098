import { findFreeUsername } from '../auth/accounts'
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { Refusal } from '../frame/refusal'
import { notify } from '../notifications/notices'
import { readCovers } from '../people/covers'
import { readUsername } from '../people/username'
import { newPage, type Page } from '../world/page'
import { pagesOf, requireRight, rightsFor } from '../world/pages'
import { peopleOf } from '../world/people'
import { relationsOf } from '../world/relations'
import { registerAccess } from './access'
import { serializePage } from './serialize'
import { registerPagesForStaff } from './staff'

const serialize = (call: Call, page: Page) => serializePage(call.world, page, call.viewer)

function visiblePage(call: Call): Page {
  const page = pagesOf(call.world).pages.get(call.param('id'))
  if (relationsOf(call.world).areBlocked(call.viewer?.id, page.owner))
    throw new Refusal(404, 'This page is not available.')
  return page
}

function readPageChanges(call: Call): Partial<Page> {
  const text = (name: string) => call.required(name).trim()
  return call.readChanges<Partial<Page>>({
    bio: text,
    website: text,
    location: text,
    latitude: (name) => call.number(name),
    longitude: (name) => call.number(name),
  })
}

function readLinks(call: Call): Page['social_links'] {
  const links = call.json('social_links')
  const isLink = (link: unknown): link is Page['social_links'][number] =>
    typeof (link as Page['social_links'][number] | null)?.platform === 'string' &&
    typeof (link as Page['social_links'][number] | null)?.url === 'string'
  if (!Array.isArray(links) || !links.every(isLink))
    throw new Refusal(400, 'The links could not be read.')
  return links.map(({ platform, url }) => ({ platform, url }))
}

export function register(server: ApiServer) {
  server.post('/pages', (call) => {
    const { pages } = pagesOf(call.world)
    const name = call.required('name').trim()
    const changes = { ...readPageChanges(call), category: call.required('category').trim() }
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
    return serialize(call, pages.add(newPage(fields, new Date().toISOString())))
  })

  server.get('/pages/my-pages', (call) =>
    pagesOf(call.world)
      .pages.where((page) => rightsFor(call.world, call.me, page) !== undefined)
      .map((page) => serialize(call, page)),
  )
  server.get('/pages/:id', { allowsGuests: true }, (call) => serialize(call, visiblePage(call)))

  server.patch('/pages/:id', (call) => {
    const page = requireRight(call, visiblePage(call), 'full_access')
    const changes: Partial<Page> = {
      ...readPageChanges(call),
      ...(call.has('name') && { name: call.required('name').trim() }),
      ...(call.has('category') && { category: call.text('category')?.trim() ?? '' }),
      ...(call.has('username') && {
        username: readUsername(call, pagesOf(call.world).pages, page),
      }),
      ...(call.has('social_links') && { social_links: readLinks(call) }),
    }
    const image = call.saveFile('image')
    Object.assign(page, changes, image && { image })
    return serialize(call, page)
  })

  server.patch('/pages/:id/cover-photos', (call) => {
    const page = requireRight(call, visiblePage(call), 'full_access')
    page.cover_photos = readCovers(call, page.cover_photos)
    return serialize(call, page)
  })

  server.post('/pages/:id/follow', (call) => {
    const { world, me } = call
    const page = visiblePage(call)
    if (page.followers.delete(me.id)) return followState(call, page)
    page.followers.add(me.id)
    const notice = { actor: me.id, page: page.id, recipient_page_id: page.id }
    notify(world, peopleOf(world).get(page.owner), { type: 'PAGE_FOLLOW', ...notice })
    return followState(call, page)
  })

  registerAccess(server)
  registerPagesForStaff(server)
}

function followState(call: Call, page: Page) {
  const { isFollowing, followers_count } = serialize(call, page)
  return { isFollowing, followers_count }
}
