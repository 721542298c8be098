import { isRefusal } from '@/Core/Network'
import type { PageRecord } from '@/Core/types'
import { createPage, fetchMyPages, type NewPage } from '@/Services/Pages/ownPages'

/**
 * Creates a page, for one form. When no clear answer comes, the page may be there all the same: then
 * it is looked up, at once or at the next try, instead of made a second time.
 */
export function pageCreator(): (fields: NewPage) => Promise<PageRecord> {
  /** The pages there were before the first try. */
  let before: Set<number> | undefined

  async function madeEarlier({ name }: NewPage): Promise<PageRecord | undefined> {
    const pages = await fetchMyPages()
    before ??= new Set(pages.map(({ id }) => id))
    return pages.find((page) => !before?.has(page.id) && page.name === name)
  }

  return async (fields) => {
    const earlier = await madeEarlier(fields)
    if (earlier) return earlier
    try {
      const page = await createPage(fields)
      if (page?.name) return page
      throw new Error('')
    } catch (error) {
      const made = isRefusal(error) ? undefined : await madeEarlier(fields).catch(() => undefined)
      if (made) return made
      throw error
    }
  }
}
