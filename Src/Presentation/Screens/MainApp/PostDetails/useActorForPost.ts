import { useEffect } from 'react'
import { type Actor, useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useRouteParams, type WithActor } from '@/Core/Navigation/routes'
import { useHasSession } from '@/Core/Session/token'
import type { PageRecord } from '@/Core/types'
import type { RecordState } from '@/Presentation/Loading/useRecord'
import { isOwnPost } from '@/Presentation/Post/Card/postRules'
import { useMyPages } from '@/Presentation/Profile/useMyPages'
import { hasPageId } from '@/Services/Pages/ownPages'
import { postRouteCache } from '@/Services/Posts/lists/postRouteCache'
import { pageIdOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { hasPagePermission } from '@/Services/Profiles/profile'

/**
 * The actor to switch to for answering a post's comments: the viewer's page that wrote the post, or
 * the person themselves. `undefined`: stay with the current actor.
 */
function actorToSwitchTo(
  post: FeedItem,
  actor: Actor,
  pages: readonly PageRecord[],
): WithActor['actsAs'] {
  const pageId = pageIdOf(post.userDetails)
  if (!pageId) return actor.isPage && isOwnPost(post.userDetails, actor) ? 'oneself' : undefined
  const page = pages.find(hasPageId(pageId))
  const canSwitch =
    page && page.id !== actor.pageId && hasPagePermission(page, 'can_manage_comments')
  return canSwitch ? page.id : undefined
}

/**
 * For a post opened from a push message (`isSideOfPost`): the message does not name an actor. If
 * the viewer wrote the post, or may manage the comments of the page that wrote it, switches the
 * screen to that actor.
 * Hides the post until then, so that nobody answers as the wrong one.
 */
export function useActorForPost(postRecord: RecordState<FeedItem>): RecordState<FeedItem> {
  const navigation = useAppNavigation()
  const actor = useActor()
  const { postId, isSideOfPost } = useRouteParams<'PostDetailsScreen'>() ?? {}
  const shouldSwitch = useHasSession() && isSideOfPost === true
  const { value: post } = postRecord
  const isOfPage = post !== undefined && pageIdOf(post.userDetails) !== undefined
  const pages = useMyPages(shouldSwitch && isOfPage)
  const isReady = post !== undefined && (!isOfPage || pages.value !== undefined)
  const actsAs = isReady ? actorToSwitchTo(post, actor, pages.value ?? []) : undefined

  useEffect(() => {
    if (!shouldSwitch || !isReady) return
    // A new actor remounts the screen: keep the post, to show it while it loads again.
    postRouteCache.put(String(postId), post)
    navigation.setParams({ isKnown: true, isSideOfPost: undefined, actsAs })
  }, [shouldSwitch, isReady, postId, post, actsAs, navigation])

  if (!shouldSwitch || !post || (isReady && actsAs === undefined)) return postRecord
  const { problem, refresh } = pages
  return { ...postRecord, value: undefined, problem, refresh }
}
