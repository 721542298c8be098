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

/** Friends and followers see what a private profile holds. */
const isHiddenFrom = (
  isPrivate: boolean,
  { isFollowing, friendshipStatus }: RelationState,
): boolean => isPrivate && !isFollowing && friendshipStatus !== 'friends'

/** A server that is behind says for a while how the viewer stood to somebody before. */
const ASK_AGAIN_MS = 2000

/** Everything that the screen shows of somebody else, or of a page. */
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
      // Screens name people by any of their ids.
      const { key } = profileOf(value, isPage)
      for (const id of new Set([key, given])) cacheProfile(cacheKey(id), value)
    },
  })

  const serverRelation = resolveRelationshipState(record.value)
  const plain = record.value && profileOf(record.value, isPage)
  const who: Who = isPage ? { pageId: plain?.pageNumber ?? given } : { userId: plain?.key || given }
  const relation = useRelation(who, serverRelation)
  const profile = record.value && profileOf(withRelation(record.value, relation), isPage)

  // By what the server says: it gives no posts until it has seen the follow.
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
  // A link may name the person in a way that the server's posts do not know.
  const isAuthorKnown = given !== '' && (known ?? plain) !== undefined
  const posts = useProfilePosts({
    name: isAuthorKnown ? `${cacheKey(given)} ${isHidden}` : null,
    author,
    tab,
    storedAs: cacheKey(given),
    perPage: 20,
  })

  useRefetchOnFocus(() => Promise.all([record.refetch(), posts.refetch()]))
  // Whoever takes a request back must not end a friendship that has just begun.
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
