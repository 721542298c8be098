import { API_ENDPOINTS } from '@/Core/Network'
import { listIn } from '@/Core/readers'
import type { Id, PageRecord } from '@/Core/types'
import { formOf } from '@/Services/formOf'
import { server } from '@/Services/server'
import { sharedReads, useSharedRead } from '@/Services/sharedReads'
import { resolveImageUploadSource } from '@/Services/Uploads/resolveImageUploadSource'
import { pageIn } from './pages'

async function readMyPages(): Promise<PageRecord[]> {
  const response = listIn(await server.get(API_ENDPOINTS.pages.myPages))
  return response.flatMap((page) => pageIn(page) ?? []).filter(({ name }) => name)
}

const own = sharedReads(readMyPages, [])
const OWN = 'own'

/** The person's pages as last loaded; `undefined`: not loaded yet. */
export const knownMyPages = (): PageRecord[] | undefined =>
  own.wasRead(OWN) ? own.now(OWN) : undefined

/** The pages that the person owns or may act for. */
export const fetchMyPages = (): Promise<PageRecord[]> => own.load(OWN, { anew: true })

/** Compares with both ids of a page, since posts may use either. */
export const hasPageId =
  (pageId: Id) =>
  ({ id, page_id }: PageRecord): boolean =>
    [id, page_id].map(String).includes(String(pageId))

/**
 * The page with this id if the person owns it or may act for it; `undefined` otherwise, and until
 * the pages are loaded. Cards that use this at once share one request. `null`: loads nothing.
 */
export const useMyPage = (pageId: Id | null): PageRecord | undefined =>
  useSharedRead(own, pageId === null ? null : OWN, (pages) => pages.find(hasPageId(pageId ?? '')))

interface PageFields {
  category?: string
  bio?: string
  website?: string
  location?: string
  latitude?: number
  longitude?: number
  /** The path of the photo on this phone. */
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

function fieldsOf(changes: PageChanges) {
  const { imagePath: address, imageMimeType: mimeType, imageFileName: name } = changes
  return {
    ...Object.fromEntries([...TEXTS, ...PLACE].map((field) => [field, changes[field]])),
    social_links: changes.social_links && JSON.stringify(changes.social_links),
    image: address
      ? resolveImageUploadSource({ address, mimeType, name }, 'page_image.jpg')
      : undefined,
  }
}

/** Empty texts are left out of the request. */
export async function createPage(page: NewPage): Promise<PageRecord | undefined> {
  const said = Object.entries(page).filter(([, value]) => value !== '')
  const { coverPhotoPath: address, coverPhotoMimeType: mimeType, coverPhotoFileName: name } = page
  const form = formOf({
    ...fieldsOf(Object.fromEntries(said)),
    cover_photo: address
      ? resolveImageUploadSource({ address, mimeType, name }, 'page_cover.jpg')
      : undefined,
  })
  const options = { timeLimitMs: TIME_LIMIT_MS }
  return pageIn(await server.form(API_ENDPOINTS.pages.base, form, options))
}

/** An empty text clears a field on the server; a missing field stays unchanged. */
export async function updatePage(pageId: Id, changes: PageChanges) {
  const options = { method: 'PATCH', timeLimitMs: TIME_LIMIT_MS, repeatable: true } as const
  return server.form(API_ENDPOINTS.pages.byId(pageId), formOf(fieldsOf(changes)), options)
}

/** `form` holds "current_photos", the list of covers to keep, and the new files "cover_photos". */
export const updatePageCoverPhotos = async (pageId: Id, form: FormData) =>
  server.form(API_ENDPOINTS.pages.coverPhotos(pageId), form, {
    method: 'PATCH',
    repeatable: true,
  })
