import { API_ENDPOINTS } from '@/Core/Network'
import { listOrEmpty } from '@/Core/parsers'
import type { Id, PageRecord } from '@/Core/types'
import { buildFormData } from '@/Services/buildFormData'
import { server } from '@/Services/server'
import { createSharedCache, useSharedCache } from '@/Services/sharedCache'
import { resolveImageUploadSource } from '@/Services/Uploads/resolveImageUploadSource'
import { parsePage } from './pages'

async function loadMyPages(): Promise<PageRecord[]> {
  const response = listOrEmpty(await server.get(API_ENDPOINTS.pages.myPages))
  return response.flatMap((page) => parsePage(page) ?? []).filter(({ name }) => name)
}

const myPages = createSharedCache(loadMyPages, [])
const CACHE_KEY = 'own'

/** The person's pages as last loaded; `undefined`: not loaded yet. */
export const cachedMyPages = (): PageRecord[] | undefined =>
  myPages.isLoaded(CACHE_KEY) ? myPages.get(CACHE_KEY) : undefined

/** The pages that the person owns or may act for. */
export const fetchMyPages = (): Promise<PageRecord[]> => myPages.load(CACHE_KEY, { anew: true })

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
  useSharedCache(myPages, pageId === null ? null : CACHE_KEY, (pages) =>
    pages.find(hasPageId(pageId ?? '')),
  )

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

const TEXT_FIELDS = ['name', 'username', 'category', 'bio', 'website', 'location'] as const
const COORDINATES = ['latitude', 'longitude'] as const

const TIMEOUT_MS = 30_000

function toFormFields(changes: PageChanges) {
  const { imagePath: path, imageMimeType: mimeType, imageFileName: name } = changes
  return {
    ...Object.fromEntries([...TEXT_FIELDS, ...COORDINATES].map((field) => [field, changes[field]])),
    social_links: changes.social_links && JSON.stringify(changes.social_links),
    image: path
      ? resolveImageUploadSource({ address: path, mimeType, name }, 'page_image.jpg')
      : undefined,
  }
}

/** Empty texts are left out of the request. */
export async function createPage(page: NewPage): Promise<PageRecord | undefined> {
  const filledFields = Object.entries(page).filter(([, value]) => value !== '')
  const { coverPhotoPath: path, coverPhotoMimeType: mimeType, coverPhotoFileName: name } = page
  const form = buildFormData({
    ...toFormFields(Object.fromEntries(filledFields)),
    cover_photo: path
      ? resolveImageUploadSource({ address: path, mimeType, name }, 'page_cover.jpg')
      : undefined,
  })
  const options = { timeLimitMs: TIMEOUT_MS }
  return parsePage(await server.form(API_ENDPOINTS.pages.base, form, options))
}

/** An empty text clears a field on the server; a missing field stays unchanged. */
export async function updatePage(pageId: Id, changes: PageChanges) {
  const options = { method: 'PATCH', timeLimitMs: TIMEOUT_MS, repeatable: true } as const
  return server.form(
    API_ENDPOINTS.pages.byId(pageId),
    buildFormData(toFormFields(changes)),
    options,
  )
}

/** `form` holds "current_photos", the list of covers to keep, and the new files "cover_photos". */
export const updatePageCoverPhotos = async (pageId: Id, form: FormData) =>
  server.form(API_ENDPOINTS.pages.coverPhotos(pageId), form, {
    method: 'PATCH',
    repeatable: true,
  })
