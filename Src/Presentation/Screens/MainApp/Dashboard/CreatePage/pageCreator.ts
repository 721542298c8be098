import { createDraftStore } from '@/Core/Storage/unsent'
import type { PageRecord } from '@/Core/types'
import { idempotentCreate } from '@/Services/idempotentCreate'
import { createPage, fetchMyPages, type NewPage } from '@/Services/Pages/ownPages'

/** Stores the draft of a page, and which pages existed before the first try to create it. */
export const pageDrafts = createDraftStore('pages')

export const previousPageIdStore = pageDrafts.keyStoreFor('former')

/** Creates a page. If a response is lost, looks for the page instead of creating a duplicate. */
export const pageCreator = () =>
  idempotentCreate({
    list: fetchMyPages,
    keyOf: ({ id }) => id,
    matches: (page, { name }: NewPage) => page.name === name,
    async create(newPage: NewPage): Promise<PageRecord> {
      const page = await createPage(newPage)
      // A malformed response leaves the outcome unknown: throw, so that the page is looked up.
      if (!page?.name) throw new Error('')
      return page
    },
    previousKeyStore: previousPageIdStore,
  })
