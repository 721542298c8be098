import { useEffect, useState } from 'react'
import { type AppNavigation, useAppNavigation } from '@/Core/Navigation/routes'
import type { PostCallbacks } from '@/Presentation/Post/Card/post.types'
import {
  changePhotoReaction,
  changePin,
  changeReaction,
  changeViews,
  changeVote,
  hasPostKey,
  isByAuthor,
  removePosts,
} from '@/Services/Posts/lists/listChanges'
import {
  changeInLists,
  changePostsEverywhere,
  openPostList,
  type PostList,
  removeFromLists,
  restoreInLists,
} from '@/Services/Posts/lists/postLists'
import { postRouteCache } from '@/Services/Posts/lists/postRouteCache'

const createCallbacks = (navigation: AppNavigation): PostCallbacks => ({
  onLikeSuccess: (...args) => changePostsEverywhere((posts) => changeReaction(posts, ...args)),
  onPhotoLikeSuccess: (...args) =>
    changePostsEverywhere((posts) => changePhotoReaction(posts, ...args)),
  onVoteSuccess: (...args) => changePostsEverywhere((posts) => changeVote(posts, ...args)),
  onViewRecorded: (...args) => changeInLists((posts) => changeViews(posts, ...args)),
  onPinStatusChange: (...args) => changePostsEverywhere((posts) => changePin(posts, ...args)),
  onDeleteSuccess: (key) => removeFromLists(key, hasPostKey(key)),
  onDeleteFailed: (key) => restoreInLists(key, hasPostKey(key)),
  onBlock: (author) => removeFromLists(author, isByAuthor(author)),
  onBlockFailed: (author) => restoreInLists(author, isByAuthor(author)),
  onNotInterested: (key) => changeInLists((posts) => removePosts(posts, hasPostKey(key))),
  onPostPress(key, post) {
    const postId = postRouteCache.put(key, post)
    navigation.navigate('PostDetailsScreen', { postId, isKnown: true })
  },
})

/**
 * Applies changes that were made to posts on other screens. Only for lists without `SinglePost`:
 * the others call `usePostCallbacks`, which includes this.
 */
export function usePostChanges(changePosts: PostList['change']): void {
  const [list] = useState<PostList>(() => ({ change: changePosts, beforeRemoval: new Map() }))
  useEffect(() => openPostList(list), [list])
}

/**
 * The callbacks that a list passes to its cards: the same object at each render. `changePosts`: the
 * setter of the list's posts, which is also called for changes made in other lists.
 */
export function usePostCallbacks(changePosts: PostList['change']): PostCallbacks {
  const navigation = useAppNavigation()
  const [callbacks] = useState(() => createCallbacks(navigation))
  usePostChanges(changePosts)
  return callbacks
}
