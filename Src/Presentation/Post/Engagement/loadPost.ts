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

/** The post is gone for this person, so the lists that still show it and its saved copy are out of date. */
function takeOut(postId: Id) {
  const isMeant = ({ id, post_id }: FeedItem) => [id, post_id].map(String).includes(String(postId))
  changeInLists((posts) => without(posts, isMeant))
  void forgetSavedPost(isMeant)
}

/**
 * One post as the server has it now; nothing when it is gone for this person. The lists that show it
 * follow. `known`: what the caller shows of it, which says whether it is a promoted one there.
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

/** After a refusal of what the person did to a post, which may have gone since it was loaded. Says so then. */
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
