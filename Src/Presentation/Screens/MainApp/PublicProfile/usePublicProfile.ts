import { useEffect } from 'react'
import type { RouteParams } from '@/Core/Navigation/routes'
import type { AnyRecord } from '@/Core/records'
import { cacheProfile, getCachedProfile } from '@/Core/Storage/caches/profiles'
import { useOnNotification } from '@/Presentation/Loading/useOnNotification'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useProfilePosts } from '@/Presentation/Profile/useProfilePosts'
import { loadPage, loadPerson } from '@/Services/Profiles/loadProfile'
import { parseProfile } from '@/Services/Profiles/profile'
import type { PostTab } from '@/Services/Profiles/profilePosts'
import {
  applyRelation,
  type RelationState,
  resolveRelationshipState,
} from '@/Services/Relations/relation'
import { clearOverrides, type RelationTarget, useRelation } from '@/Services/Relations/relations'

/** A private profile shows its posts only to friends and followers. */
const isHiddenFrom = (
  isPrivate: boolean,
  { isFollowing, friendshipStatus }: RelationState,
): boolean => isPrivate && !isFollowing && friendshipStatus !== 'friends'

/** How often to refetch a private profile until it includes the viewer's change, say a follow. */
const REFETCH_MS = 2000

/** Loads the profile of another person or a page, with its posts. */
export function usePublicProfile(
  { userId, pageId, known: preview }: RouteParams['PublicProfileScreen'],
  tab: PostTab,
) {
  const isPage = pageId !== undefined && pageId !== ''
  const requestedId = String((isPage ? pageId : userId) ?? '').trim()
  const cacheKey = (id: string) => (isPage ? `page:${id}` : id)
  const record = useRecord<AnyRecord>(requestedId ? cacheKey(requestedId) : null, {
    load: () => (isPage ? loadPage : loadPerson)(requestedId),
    getCached: () => getCachedProfile(cacheKey(requestedId)),
    saveToCache(value) {
      if (!value) return
      // Cache the profile under its own id and the requested one: other screens may use either.
      const { key } = parseProfile(value, isPage)
      for (const id of new Set([key, requestedId])) cacheProfile(cacheKey(id), value)
    },
  })

  const serverRelation = resolveRelationshipState(record.value)
  const serverProfile = record.value && parseProfile(record.value, isPage)
  const who: RelationTarget = isPage
    ? { pageId: serverProfile?.numericPageId ?? requestedId }
    : { userId: serverProfile?.key || requestedId }
  const relation = useRelation(who, serverRelation)
  const profile = record.value && parseProfile(applyRelation(record.value, relation), isPage)

  // Use the relation that the server reported, not the optimistic one: the server sends private
  // posts only once it has stored the follow.
  const isPrivate = serverProfile?.isPrivate ?? false
  const isHidden = isHiddenFrom(isPrivate, serverRelation)
  const { refetch, problem } = record
  const isServerBehind = !problem && isHidden !== isHiddenFrom(isPrivate, relation)
  useEffect(() => {
    if (!isServerBehind) return
    const timer = setInterval(refetch, REFETCH_MS)
    return () => clearInterval(timer)
  }, [isServerBehind, refetch])

  const author = { isPage, key: serverProfile?.key || requestedId }
  // The posts are requested by id, but a link may hold a name: load the profile first, for its id.
  const isAuthorKnown = requestedId !== '' && (preview ?? serverProfile) !== undefined
  const posts = useProfilePosts({
    listName: isAuthorKnown ? `${cacheKey(requestedId)} ${isHidden}` : null,
    author,
    tab,
    cacheKey: cacheKey(requestedId),
    perPage: 20,
  })

  useRefetchOnFocus(() => Promise.all([record.refetch(), posts.refetch()]))
  // A stale "Requested" button would unfriend a person who has just accepted the request.
  useOnNotification(/^FRIEND_REQUEST/, record.invalidate)

  const refresh = async () => {
    clearOverrides(who)
    await Promise.all([record.refresh(), posts.refresh()])
  }
  return {
    isPage,
    requestedId,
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
