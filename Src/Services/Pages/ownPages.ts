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

/** The pages as they were when they were last asked for. */
export const knownMyPages = (): PageRecord[] | undefined =>
  own.wasRead(OWN) ? own.now(OWN) : undefined

/** The pages that the person owns or may act for. */
export const fetchMyPages = (): Promise<PageRecord[]> => own.load(OWN, { anew: true })

/** Posts name a page by either of its ids. */
export const hasPageId =
  (pageId: Id) =>
  ({ id, page_id }: PageRecord): boolean =>
    [id, page_id].map(String).includes(String(pageId))

/**
 * The page of this id, when the person owns it or helps with it; nothing until that is known. Many
 * cards may ask at once. Null: it is nobody's question.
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

/** Texts that say nothing are left out. */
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

/** An empty text clears a field on the server; one that is missing stays as it is. */
export async function updatePage(pageId: Id, changes: PageChanges) {
  const options = { method: 'PATCH', timeLimitMs: TIME_LIMIT_MS, repeatable: true } as const
  return server.form(API_ENDPOINTS.pages.byId(pageId), formOf(fieldsOf(changes)), options)
}

/** `form` is that of `updateCoverPhotos`. */
export const updatePageCoverPhotos = async (pageId: Id, form: FormData) =>
  server.form(API_ENDPOINTS.pages.coverPhotos(pageId), form, {
    method: 'PATCH',
    repeatable: true,
  })
