import { isNotFound } from '@/Core/Network'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import type { Id } from '@/Core/types'
import { translator } from '@/Presentation/Translations/translator'
import { fetchPostById } from '@/Services/Posts/lists/fetchPosts'
import { mergeNewerPost, removePosts } from '@/Services/Posts/lists/listChanges'
import { changeInLists, reapplyRecentChanges } from '@/Services/Posts/lists/postLists'
import { findRecentPost } from '@/Services/Posts/lists/recentPosts'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { forgetSavedPost } from '@/Services/SavedPosts/savedPosts'

/** Removes a post from all lists and the saved posts, as this person can no longer see it. */
function removePostEverywhere(postId: Id) {
  const matches = ({ id, post_id }: FeedItem) => [id, post_id].map(String).includes(String(postId))
  changeInLists((posts) => removePosts(posts, matches))
  void forgetSavedPost(matches)
}

/**
 * Loads a post and updates it in all lists; `null` if it is deleted or hidden from this person.
 * `shownPost`: the caller's copy, which decides whether the result counts as sponsored.
 */
export async function loadPost(postId: Id, shownPost?: FeedItem): Promise<FeedItem | null> {
  const requestedAt = Date.now()
  try {
    const response = await fetchPostById(postId)
    const [fresh] =
      response && getFeedItemStableKey(response)
        ? reapplyRecentChanges([response], requestedAt)
        : []
    if (fresh) {
      changeInLists((posts) => mergeNewerPost(posts, fresh))
      return {
        ...fresh,
        isSponsored: shownPost?.isSponsored,
        sponsoredMeta: shownPost?.sponsoredMeta,
      }
    }
  } catch (error) {
    if (!isNotFound(error)) throw error
  }
  // The server may not find a new post yet.
  const justPublished = findRecentPost(postId)
  if (justPublished) return justPublished
  removePostEverywhere(postId)
  return null
}

/** Whether an action failed because the post is no longer available. If so, shows a message. */
export async function handleMissingPost(postId: Id, error: unknown): Promise<boolean> {
  if (!isNotFound(error)) return false
  const { showToast } = dialogsUntilSignOut()
  const post = await loadPost(postId).catch(() => undefined)
  // `null`: the post is gone. `undefined`: that is unknown, as it could not be loaded.
  if (post !== null) return false
  const t = translator.getT()
  showToast({
    title: t('postDetails.notFound'),
    message: t('postDetails.whyNotFound'),
    preset: 'error',
  })
  return true
}
