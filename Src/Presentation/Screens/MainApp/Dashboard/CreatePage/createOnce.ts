import { isRefusal } from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'
import type { PageRecord } from '@/Core/types'
import { createPage, fetchMyPages, type NewPage } from '@/Services/Pages/ownPages'

/**
 * Creates a page. When no clear answer comes, the page may be there all the same: then it is looked
 * up instead of made a second time.
 */
export async function createOnce(fields: NewPage): Promise<PageRecord> {
  const token = currentToken()
  const myPages = async () => (await fetchMyPages(token)).responseObject
  const before = await myPages().then(
    (pages) => new Set(pages.map(({ id }) => id)),
    () => null,
  )
  try {
    const { responseObject: page } = await createPage(fields, token)
    if (page?.name) return page
    throw new Error('')
  } catch (error) {
    const pages = before && !isRefusal(error) ? await myPages().catch(() => []) : []
    const made = pages.find(({ id, name }) => !before?.has(id) && name === fields.name)
    if (made) return made
    throw error
  }
}
