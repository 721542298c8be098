import { useEffect } from 'react'
import type { RouteParams } from '@/Core/Navigation/routes'
import type { AnyRecord } from '@/Core/records'
import { cacheProfile, getCachedProfile } from '@/Core/Storage/caches/profiles'
import { useOnNotification } from '@/Presentation/Loading/useOnNotification'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useProfilePosts } from '@/Presentation/Profile/useProfilePosts'
import { loadPage, loadPerson } from '@/Services/Profiles/loadProfile'
import { profileOf } from '@/Services/Profiles/profile'
import type { PostTab } from '@/Services/Profiles/profilePosts'
import {
  type RelationState,
  resolveRelationshipState,
  withRelation,
} from '@/Services/Relations/relation'
import { trustServer, useRelation, type Who } from '@/Services/Relations/relations'

/** A private profile shows its posts only to friends and followers. */
const isHiddenFrom = (
  isPrivate: boolean,
  { isFollowing, friendshipStatus }: RelationState,
): boolean => isPrivate && !isFollowing && friendshipStatus !== 'friends'

/** How often to refetch a private profile until it includes the viewer's change, say a follow. */
const ASK_AGAIN_MS = 2000

/** Loads the profile of another person or a page, with its posts. */
export function usePublicProfile(
  { userId, pageId, known }: RouteParams['PublicProfileScreen'],
  tab: PostTab,
) {
  const isPage = pageId !== undefined && pageId !== ''
  const given = String((isPage ? pageId : userId) ?? '').trim()
  const cacheKey = (id: string) => (isPage ? `page:${id}` : id)
  const record = useRecord<AnyRecord>(given ? cacheKey(given) : null, {
    load: () => (isPage ? loadPage : loadPerson)(given),
    stored: () => getCachedProfile(cacheKey(given)),
    store(value) {
      if (!value) return
      // Cache the profile under its own id and under the given one: other screens may use either.
      const { key } = profileOf(value, isPage)
      for (const id of new Set([key, given])) cacheProfile(cacheKey(id), value)
    },
  })

  const serverRelation = resolveRelationshipState(record.value)
  const plain = record.value && profileOf(record.value, isPage)
  const who: Who = isPage ? { pageId: plain?.pageNumber ?? given } : { userId: plain?.key || given }
  const relation = useRelation(who, serverRelation)
  const profile = record.value && profileOf(withRelation(record.value, relation), isPage)

  // Use the relation that the server reported, not the optimistic one: the server sends private
  // posts only once it has stored the follow.
  const isPrivate = plain?.isPrivate ?? false
  const isHidden = isHiddenFrom(isPrivate, serverRelation)
  const { refetch, problem } = record
  const isBehind = !problem && isHidden !== isHiddenFrom(isPrivate, relation)
  useEffect(() => {
    if (!isBehind) return
    const timer = setInterval(refetch, ASK_AGAIN_MS)
    return () => clearInterval(timer)
  }, [isBehind, refetch])

  const author = { isPage, key: plain?.key || given }
  // The posts are requested by id, but a link may hold a name: load the profile first, for its id.
  const isAuthorKnown = given !== '' && (known ?? plain) !== undefined
  const posts = useProfilePosts({
    name: isAuthorKnown ? `${cacheKey(given)} ${isHidden}` : null,
    author,
    tab,
    storedAs: cacheKey(given),
    perPage: 20,
  })

  useRefetchOnFocus(() => Promise.all([record.refetch(), posts.refetch()]))
  // A stale "Requested" button would unfriend a person who has just accepted the request.
  useOnNotification(/^FRIEND_REQUEST/, record.invalidate)

  const refresh = async () => {
    trustServer(who)
    await Promise.all([record.refresh(), posts.refresh()])
  }
  return {
    isPage,
    given,
    author,
    who,
    initialRelation: serverRelation,
    relation,
    record,
    profile,
    isHidden,
    posts,
    refresh,
    invalidate: () => void Promise.all([record.invalidate(), posts.invalidate()]),
  }
}

export type PublicProfile = ReturnType<typeof usePublicProfile>
