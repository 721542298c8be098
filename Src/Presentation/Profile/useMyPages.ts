import { useRecord } from '@/Presentation/Loading/useRecord'
import { emptyIfNotFound } from '@/Services/emptyIfNotFound'
import { cachedMyPages, fetchMyPages } from '@/Services/Pages/ownPages'

/** The pages that the person owns or helps with, and what they may do there. */
export const useMyPages = (isNeeded = true) =>
  useRecord(isNeeded ? 'my pages' : null, {
    load: () => fetchMyPages().catch(emptyIfNotFound),
    getCached: cachedMyPages,
  })
