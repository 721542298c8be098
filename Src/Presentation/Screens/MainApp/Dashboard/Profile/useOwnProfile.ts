import { useEffect } from 'react'
import type { AnyRecord } from '@/Core/records'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useReturn } from '@/Presentation/Loading/useReturn'
import { useOwnIdentity } from '@/Presentation/Profile/useOwnIdentity'
import { useProfilePosts } from '@/Presentation/Profile/useProfilePosts'
import { isBy } from '@/Services/Posts/listChanges'
import { authorKey } from '@/Services/Posts/postAuthor'
import { onRecentPost, withPost } from '@/Services/Posts/recentPosts'
import { loadOwnProfile } from '@/Services/Profiles/ownProfile'
import { profileOf } from '@/Services/Profiles/profile'
import { matchesPostFilter, type PostTab } from '@/Services/Profiles/profilePosts'

/** The profile of whom the person acts as, with the posts of one tab. For one identity at a time. */
export function useOwnProfile(tab: PostTab) {
  const { identity, scope, owner, stored, keep } = useOwnIdentity()
  const record = useRecord<AnyRecord>(scope, {
    load: () => loadOwnProfile(identity),
    stored,
    store: (value) => value && keep(value),
  })
  const posts = useProfilePosts({
    name: owner.key ? String(owner.key) : null,
    author: owner,
    tab,
    storedAs: scope,
    perPage: 50,
    isOwn: true,
  })

  useReturn(() => Promise.all([record.renew(), posts.renewAtTop()]))

  // What the person has just published, also for a list that is further down and does not load anew.
  const { change } = posts
  const author = authorKey(identity.page ? { pageId: identity.page.id } : { userId: owner.key })
  useEffect(
    () =>
      onRecentPost((post) => {
        if (isBy(author)(post) && matchesPostFilter(post, tab)) change((all) => withPost(all, post))
      }),
    [author, tab, change],
  )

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
