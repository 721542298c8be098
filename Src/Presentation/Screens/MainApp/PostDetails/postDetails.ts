import { RequestError } from '@/Core/Network/errors'
import type { Id } from '@/Core/types'
import type { RecordSource } from '@/Presentation/Loading/useRecord'
import { fetchPostById } from '@/Services/Posts/fetchPosts'
import { renew, without } from '@/Services/Posts/listChanges'
import { getFeedItemStableKey } from '@/Services/Posts/mapPost'
import { changeInLists, withLatestChanges } from '@/Services/Posts/postLists'
import type { FeedItem } from '@/Services/Posts/records'
import { forgetSavedPost } from '@/Services/SavedPosts/savedPosts'

/** The post is gone for this person, so the lists that still show it and its saved copy are out of date. */
function takeOut(postId: Id) {
  const isMeant = ({ id, post_id }: FeedItem) => [id, post_id].map(String).includes(String(postId))
  changeInLists((posts) => without(posts, isMeant))
  void forgetSavedPost(isMeant)
}

/**
 * One post, with what the caller of the screen knows of it until the server has answered. The lists
 * beneath take over what is new.
 */
export const postDetails = (postId: Id, known?: FeedItem): RecordSource<FeedItem> => ({
  stored: () => known,
  async load() {
    const askedAt = Date.now()
    try {
      const sent = await fetchPostById(postId)
      const [fresh] = sent && getFeedItemStableKey(sent) ? withLatestChanges([sent], askedAt) : []
      if (fresh) {
        changeInLists((posts) => renew(posts, fresh))
        return { ...fresh, isSponsored: known?.isSponsored, sponsoredMeta: known?.sponsoredMeta }
      }
    } catch (error) {
      if (!(error instanceof RequestError && error.statusCode === 404)) throw error
    }
    takeOut(postId)
    return null
  },
})
