import { API_ENDPOINTS } from '@/Core/Network'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'
import type { Id, PageRecord } from '@/Core/types'
import { appendFile } from '@/Platform/files/files'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { pictureFile } from '@/Services/Profiles/pictureFile'
import { server } from '@/Services/server'

type Token = string | null | undefined

let latest: PageRecord[] | undefined
onSignOut('clear', () => {
  latest = undefined
})

/** The pages as they were when they were last asked for. */
export const knownMyPages = (): PageRecord[] | undefined => latest

/** The pages that the person owns or may act for. */
export async function fetchMyPages(token: Token): Promise<PageRecord[]> {
  const session = sessionNumber()
  const { responseObject } = await server.get<PageRecord[]>(API_ENDPOINTS.pages.myPages, token)
  const pages = Array.isArray(responseObject)
    ? responseObject.filter((page) => page?.name && (page.page_id ?? page.id))
    : []
  if (session === sessionNumber()) latest = pages
  return pages
}

export interface PageFields {
  name?: string
  username?: string
  category?: string
  bio?: string
  website?: string
  location?: string
  latitude?: number
  longitude?: number
  social_links?: { platform: string; url: string }[]
}

/** An empty text clears a field on the server; one that is missing stays as it is. */
function formOf({ social_links, ...fields }: PageFields): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) {
    if (value !== undefined) form.append(name, String(value))
  }
  if (social_links) form.append('social_links', JSON.stringify(social_links))
  return form
}

export async function createPage(
  fields: PageFields,
  { image, cover }: { image?: PickedMedia; cover?: PickedMedia },
  token: Token,
) {
  const form = formOf(fields)
  if (image) appendFile(form, 'image', pictureFile(image, 'page_image.jpg'))
  if (cover) appendFile(form, 'cover_photo', pictureFile(cover, 'page_cover.jpg'))
  return server.form<PageRecord>(API_ENDPOINTS.pages.base, token, form)
}

export async function updatePage(
  pageId: Id,
  fields: PageFields,
  token: Token,
  image?: PickedMedia,
) {
  const form = formOf(fields)
  if (image) appendFile(form, 'image', pictureFile(image, 'page_image.jpg'))
  const options = { method: 'PATCH', repeatable: true } as const
  return server.form<PageRecord>(API_ENDPOINTS.pages.byId(pageId), token, form, options)
}

/** `form` is that of `updateCoverPhotos`. */
export const updatePageCoverPhotos = async (pageId: Id, form: FormData, token: Token) =>
  server.form<PageRecord>(API_ENDPOINTS.pages.coverPhotos(pageId), token, form, {
    method: 'PATCH',
    repeatable: true,
  })
