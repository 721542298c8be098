import { API_ENDPOINTS } from '@/Core/Network'
import { listIn } from '@/Core/readers'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'
import type { Id, PageRecord } from '@/Core/types'
import { appendFile } from '@/Platform/files/files'
import { server } from '@/Services/server'
import { resolveImageUploadSource } from '@/Services/Uploads/resolveImageUploadSource'
import { pageIn } from './pages'

let latest: PageRecord[] | undefined
onSignOut('clear', () => {
  latest = undefined
})

/** The pages as they were when they were last asked for. */
export const knownMyPages = (): PageRecord[] | undefined => latest

/** The pages that the person owns or may act for. */
export async function fetchMyPages(): Promise<PageRecord[]> {
  const session = sessionNumber()
  const sent = listIn(await server.get(API_ENDPOINTS.pages.myPages))
  const pages = sent.flatMap((page) => pageIn(page) ?? []).filter(({ name }) => name)
  if (session === sessionNumber()) latest = pages
  return pages
}

interface PageFields {
  category?: string
  bio?: string
  website?: string
  location?: string
  latitude?: number
  longitude?: number
  /** The photo's address on this phone. */
  imagePath?: string
  imageMimeType?: string | null
  imageFileName?: string | null
}

export interface NewPage extends PageFields {
  name: string
  coverPhotoPath?: string
  coverPhotoMimeType?: string | null
  coverPhotoFileName?: string | null
}

interface PageChanges extends PageFields {
  name?: string
  username?: string
  social_links?: { platform: string; url: string }[]
}

const TEXTS = ['name', 'username', 'category', 'bio', 'website', 'location'] as const
const PLACE = ['latitude', 'longitude'] as const

const TIME_LIMIT_MS = 30_000

function formWith(fields: PageChanges): FormData {
  const form = new FormData()
  for (const name of [...TEXTS, ...PLACE]) {
    const value = fields[name]
    if (value !== undefined && value !== null) form.append(name, String(value))
  }
  if (fields.social_links) form.append('social_links', JSON.stringify(fields.social_links))
  const { imagePath: address, imageMimeType: mimeType, imageFileName: name } = fields
  if (address) {
    appendFile(
      form,
      'image',
      resolveImageUploadSource({ address, mimeType, name }, 'page_image.jpg'),
    )
  }
  return form
}

/** Texts that say nothing are left out. */
export async function createPage(page: NewPage): Promise<PageRecord | undefined> {
  const said = Object.entries(page).filter(([, value]) => value !== '')
  const form = formWith(Object.fromEntries(said))
  const { coverPhotoPath: address, coverPhotoMimeType: mimeType, coverPhotoFileName: name } = page
  if (address) {
    appendFile(
      form,
      'cover_photo',
      resolveImageUploadSource({ address, mimeType, name }, 'page_cover.jpg'),
    )
  }
  const options = { timeLimitMs: TIME_LIMIT_MS }
  return pageIn(await server.form(API_ENDPOINTS.pages.base, form, options))
}

/** An empty text clears a field on the server; one that is missing stays as it is. */
export async function updatePage(pageId: Id, changes: PageChanges) {
  const options = { method: 'PATCH', timeLimitMs: TIME_LIMIT_MS, repeatable: true } as const
  return server.form(API_ENDPOINTS.pages.byId(pageId), formWith(changes), options)
}

/** `form` is that of `updateCoverPhotos`. */
export const updatePageCoverPhotos = async (pageId: Id, form: FormData) =>
  server.form(API_ENDPOINTS.pages.coverPhotos(pageId), form, {
    method: 'PATCH',
    repeatable: true,
  })
