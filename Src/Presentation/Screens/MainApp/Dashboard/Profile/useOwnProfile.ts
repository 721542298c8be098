import { useEffect } from 'react'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useOwnRecord } from '@/Presentation/Profile/useOwnRecord'
import { useProfilePosts } from '@/Presentation/Profile/useProfilePosts'
import { isBy } from '@/Services/Posts/lists/listChanges'
import { onRecentPost, withPost } from '@/Services/Posts/lists/recentPosts'
import { authorKey } from '@/Services/Posts/reading/postAuthor'
import { onPictureArrived } from '@/Services/ProfileSetup/profilePictures'
import { profileOf } from '@/Services/Profiles/profile'
import { matchesPostFilter, type PostTab } from '@/Services/Profiles/profilePosts'

/** The active profile with the posts of one tab. Remount it when the active profile changes. */
export function useOwnProfile(tab: PostTab) {
  const own = useOwnRecord()
  const { identity, scope, owner, record } = own
  const author = authorKey(identity.page ? { pageId: identity.page.id } : { userId: owner.key })
  const posts = useProfilePosts({
    name: owner.key ? String(owner.key) : null,
    author: owner,
    tab,
    storedAs: scope,
    perPage: 50,
    isOwn: isBy(author),
  })

  useRefetchOnFocus(() => {
    // Shows what was changed on other screens meanwhile.
    own.restore()
    void posts.refetch()
  })

  // Pictures chosen at registration are uploaded in the background: refetch after each upload.
  const { invalidate } = record
  useEffect(() => onPictureArrived(() => void invalidate()), [invalidate])

  // Adds new posts of this profile at once, also while another screen covers this one.
  const { change } = posts
  useEffect(
    () =>
      onRecentPost((post) => {
        if (isBy(author)(post) && matchesPostFilter(post, tab)) change((all) => withPost(all, post))
      }),
    [author, tab, change],
  )

  return {
    ...own,
    profile: record.value && profileOf(record.value, owner.isPage),
    posts,
    invalidate: () => void Promise.all([invalidate(), posts.invalidate()]),
    refresh: () => void Promise.all([record.refresh(), posts.refresh()]),
  }
}
