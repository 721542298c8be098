import type { AnyRecord } from '@/Core/records'
import { currentToken } from '@/Core/Session/token'
import { cacheProfilePosts, getCachedProfilePosts } from '@/Core/Storage/caches/profiles'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useReturn } from '@/Presentation/Loading/useReturn'
import { useOwnIdentity } from '@/Presentation/Profile/useOwnIdentity'
import { getFeedItemStableKey } from '@/Services/Posts/mapPost'
import type { FeedItem } from '@/Services/Posts/records'
import { loadOwnProfile } from '@/Services/Profiles/ownProfile'
import { profileOf } from '@/Services/Profiles/profile'
import { loadAuthorPosts, matchesPostFilter, type PostTab } from '@/Services/Profiles/profilePosts'

const FIRST_POSTS = 50

/** These the server picks out; the others are picked from all. */
const BY_SERVER: PostTab[] = ['food', 'blood', 'essentials']

/** The profile of whom the person acts as, with the posts of one tab. For one identity at a time. */
export function useOwnProfile(tab: PostTab) {
  const { identity, scope, owner, stored, keep } = useOwnIdentity()
  const record = useRecord<AnyRecord>(scope, {
    load: () => loadOwnProfile(identity),
    stored,
    store: (value) => value && keep(value),
  })
  const posts = usePagedList<FeedItem>(owner.key ? `${owner.key} ${tab}` : null, {
    keyOf: getFeedItemStableKey,
    async load() {
      const category = BY_SERVER.includes(tab) ? tab : undefined
      const query = { limit: FIRST_POSTS, category }
      const loaded = await loadAuthorPosts(owner, query, currentToken())
      return { rows: loaded.posts, hasMore: false }
    },
    stored: () =>
      getCachedProfilePosts<FeedItem>(scope)?.filter((post) => matchesPostFilter(post, tab)) ??
      null,
    store(rows) {
      if (tab === 'all') cacheProfilePosts(scope, rows)
    },
  })

  useReturn(() => Promise.all([record.renew(), posts.renew()]))

  return {
    owner,
    record,
    profile: record.value && profileOf(record.value, owner.isPage),
    posts,
    refresh: () => void Promise.all([record.refresh(), posts.refresh()]),
    /** Shows what is on its way to the server; it is kept only when it has arrived. */
    preview: (fields: AnyRecord) => record.change((value) => ({ ...value, ...fields })),
    takeOver(answer: AnyRecord) {
      const next = { ...stored(), ...answer }
      record.change(() => next)
      keep(next)
    },
    /** Shows the profile as the server last gave it, and asks it again: an answer may be lost. */
    restore() {
      const last = stored()
      if (last) record.change(() => last)
      void record.renew()
    },
  }
}

export type OwnProfile = ReturnType<typeof useOwnProfile>
