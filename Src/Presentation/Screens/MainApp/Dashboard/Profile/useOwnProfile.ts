import { useEffect } from 'react'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useOwnRecord } from '@/Presentation/Profile/useOwnRecord'
import { useProfilePosts } from '@/Presentation/Profile/useProfilePosts'
import { isByAuthor } from '@/Services/Posts/lists/listChanges'
import { onRecentPost, prependPost } from '@/Services/Posts/lists/recentPosts'
import { authorKey } from '@/Services/Posts/reading/postAuthor'
import { onPictureUploaded } from '@/Services/ProfileSetup/profilePictures'
import { parseProfile } from '@/Services/Profiles/profile'
import { matchesPostFilter, type PostTab } from '@/Services/Profiles/profilePosts'

/** The active profile with the posts of one tab. Remount it when the active profile changes. */
export function useOwnProfile(tab: PostTab) {
  const ownRecord = useOwnRecord()
  const { identity, profileKey, owner, record } = ownRecord
  const ownAuthorKey = authorKey(
    identity.page ? { pageId: identity.page.id } : { userId: owner.key },
  )
  const posts = useProfilePosts({
    listName: owner.key ? String(owner.key) : null,
    author: owner,
    tab,
    cacheKey: profileKey,
    perPage: 50,
    ownPostFilter: isByAuthor(ownAuthorKey),
  })

  useRefetchOnFocus(() => {
    // Shows what was changed on other screens meanwhile.
    ownRecord.reloadRecord()
    void posts.refetch()
  })

  // Pictures chosen at registration are uploaded in the background: refetch after each upload.
  const { invalidate } = record
  useEffect(() => onPictureUploaded(() => void invalidate()), [invalidate])

  // Adds new posts of this profile at once, also while another screen covers this one.
  const { change } = posts
  useEffect(
    () =>
      onRecentPost((post) => {
        if (isByAuthor(ownAuthorKey)(post) && matchesPostFilter(post, tab))
          change((all) => prependPost(all, post))
      }),
    [ownAuthorKey, tab, change],
  )

  return {
    ...ownRecord,
    profile: record.value && parseProfile(record.value, owner.isPage),
    posts,
    invalidate: () => void Promise.all([invalidate(), posts.invalidate()]),
    refresh: () => void Promise.all([record.refresh(), posts.refresh()]),
  }
}
