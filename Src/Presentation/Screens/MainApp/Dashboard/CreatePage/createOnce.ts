import { isRefusal } from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'
import type { Id, PageRecord } from '@/Core/types'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { createPage, fetchMyPages, type PageFields } from '@/Services/Pages/ownPages'

const idsOf = (pages: PageRecord[]) => new Set<Id>(pages.map(({ id }) => id))

/**
 * Creates a page. When no clear answer comes, the page may be there all the same: then it is looked
 * up instead of made a second time.
 */
export async function createOnce(
  fields: PageFields,
  pictures: { image?: PickedMedia; cover?: PickedMedia },
): Promise<PageRecord> {
  const token = currentToken()
  const before = await fetchMyPages(token).then(idsOf, () => null)
  try {
    const { responseObject: page } = await createPage(fields, pictures, token)
    if (page?.name) return page
    throw new Error('The server gave no page')
  } catch (error) {
    const pages = before && !isRefusal(error) ? await fetchMyPages(token).catch(() => []) : []
    const made = pages.find(({ id, name }) => !before?.has(id) && name === fields.name)
    if (made) return made
    throw error
  }
}
