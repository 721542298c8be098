import { useEffect } from 'react'
import { type Actor, useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { type OnSide, useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { useHasSession } from '@/Core/Session/token'
import type { PageRecord } from '@/Core/types'
import type { RecordState } from '@/Presentation/Loading/useRecord'
import { isOwnPost } from '@/Presentation/Post/Card/postRules'
import { useMyPages } from '@/Presentation/Profile/useMyPages'
import { hasPageId } from '@/Services/Pages/ownPages'
import { knownPosts } from '@/Services/Posts/lists/knownPosts'
import { pageOf } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { hasPagePermission } from '@/Services/Profiles/profile'

/**
 * The actor to switch to for answering a post's comments: the viewer's page that wrote the post, or
 * the person themselves. `undefined`: stay with the current actor.
 */
function sideOf(post: FeedItem, actor: Actor, pages: readonly PageRecord[]): OnSide['actsAs'] {
  const ofPage = pageOf(post.userDetails)
  if (!ofPage) return actor.isPage && isOwnPost(post.userDetails, actor) ? 'oneself' : undefined
  const page = pages.find(hasPageId(ofPage))
  const isAnother =
    page && page.id !== actor.pageId && hasPagePermission(page, 'can_manage_comments')
  return isAnother ? page.id : undefined
}

/**
 * For a post opened from a push message, which does not name an actor. If the post is by the viewer
 * or by a page whose comments they may manage, switches the screen to that actor. Hides the post
 * until then, so that nobody answers as the wrong one.
 */
export function useSideOfPost(details: RecordState<FeedItem>): RecordState<FeedItem> {
  const navigation = useAppNavigation()
  const actor = useActor()
  const { postId, isSideOfPost } = useRouteParams<'PostDetailsScreen'>() ?? {}
  const isOpen = useHasSession() && isSideOfPost === true
  const { value: post } = details
  const isOfPage = post !== undefined && pageOf(post.userDetails) !== undefined
  const pages = useMyPages(isOpen && isOfPage)
  const isClear = post !== undefined && (!isOfPage || pages.value !== undefined)
  const actsAs = isClear ? sideOf(post, actor, pages.value ?? []) : undefined

  useEffect(() => {
    if (!isOpen || !isClear) return
    // A new actor remounts the screen: keep the post, so that it need not load again.
    knownPosts.keep(String(postId), post)
    navigation.setParams({ isKnown: true, isSideOfPost: undefined, actsAs })
  }, [isOpen, isClear, postId, post, actsAs, navigation])

  if (!isOpen || !post || (isClear && actsAs === undefined)) return details
  const { problem, refresh } = pages
  return { ...details, value: undefined, problem, refresh }
}
