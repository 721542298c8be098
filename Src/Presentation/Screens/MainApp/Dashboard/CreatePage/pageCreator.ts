import { createDraftStore } from '@/Core/Storage/unsent'
import type { PageRecord } from '@/Core/types'
import { idempotentCreate } from '@/Services/idempotentCreate'
import { createPage, fetchMyPages, type NewPage } from '@/Services/Pages/ownPages'

/** The page that is being filled in, and the pages there were before a try without a clear answer. */
export const pageDrafts = createDraftStore('pages')

export const formerPages = pageDrafts.memoryAt('former')

/** Creates a page, for one form: no second one when an answer got lost. */
export const pageCreator = () =>
  idempotentCreate({
    list: fetchMyPages,
    keyOf: ({ id }) => id,
    matches: (page, { name }: NewPage) => page.name === name,
    async make(wish: NewPage): Promise<PageRecord> {
      const page = await createPage(wish)
      // An answer that names no page is no answer.
      if (!page?.name) throw new Error('')
      return page
    },
    memory: formerPages,
  })
