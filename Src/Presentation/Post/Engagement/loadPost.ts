import { isNotFound } from '@/Core/Network'
import { sessionDialogs } from '@/Core/Session/sessionDialogs'
import type { Id } from '@/Core/types'
import { translator } from '@/Presentation/Translations/translator'
import { fetchPostById } from '@/Services/Posts/lists/fetchPosts'
import { renew, without } from '@/Services/Posts/lists/listChanges'
import { changeInLists, withLatestChanges } from '@/Services/Posts/lists/postLists'
import { recentPost } from '@/Services/Posts/lists/recentPosts'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { forgetSavedPost } from '@/Services/SavedPosts/savedPosts'

/** Removes a post from all lists and the saved posts, as this person can no longer see it. */
function takeOut(postId: Id) {
  const isMeant = ({ id, post_id }: FeedItem) => [id, post_id].map(String).includes(String(postId))
  changeInLists((posts) => without(posts, isMeant))
  void forgetSavedPost(isMeant)
}

/**
 * Loads a post and updates it in all lists; `null` if it is deleted or hidden from this person.
 * `known`: the caller's copy, which decides whether the result counts as sponsored.
 */
export async function loadPost(postId: Id, known?: FeedItem): Promise<FeedItem | null> {
  const askedAt = Date.now()
  try {
    const response = await fetchPostById(postId)
    const [fresh] =
      response && getFeedItemStableKey(response) ? withLatestChanges([response], askedAt) : []
    if (fresh) {
      changeInLists((posts) => renew(posts, fresh))
      return { ...fresh, isSponsored: known?.isSponsored, sponsoredMeta: known?.sponsoredMeta }
    }
  } catch (error) {
    if (!isNotFound(error)) throw error
  }
  const published = recentPost(postId)
  if (published) return published
  takeOut(postId)
  return null
}

/** Whether an action failed because the post is no longer available. If so, shows a message. */
export async function hasPostGone(postId: Id, refusal: unknown): Promise<boolean> {
  if (!isNotFound(refusal)) return false
  const { showToast } = sessionDialogs()
  const post = await loadPost(postId).catch(() => undefined)
  if (post !== null) return false
  const t = translator.texts()
  showToast({
    title: t('postDetails.notFound'),
    message: t('postDetails.whyNotFound'),
    preset: 'error',
  })
  return true
}
