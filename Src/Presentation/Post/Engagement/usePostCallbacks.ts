import { useEffect, useState } from 'react'
import { type AppNavigation, useAppNavigation } from '@/Core/Navigation/routes'
import type { PostCallbacks } from '@/Presentation/Post/Card/post.types'
import { knownPosts } from '@/Services/Posts/lists/knownPosts'
import {
  changePhotoReaction,
  changePin,
  changeReaction,
  changeViews,
  changeVote,
  isBy,
  isPost,
  without,
} from '@/Services/Posts/lists/listChanges'
import {
  changeInLists,
  openPostList,
  type PostList,
  settleInLists,
  takeBackIntoLists,
  takeOutOfLists,
} from '@/Services/Posts/lists/postLists'

const callbacksWith = (navigation: AppNavigation): PostCallbacks => ({
  onLikeSuccess: (...args) => settleInLists((posts) => changeReaction(posts, ...args)),
  onPhotoLikeSuccess: (...args) => settleInLists((posts) => changePhotoReaction(posts, ...args)),
  onVoteSuccess: (...args) => settleInLists((posts) => changeVote(posts, ...args)),
  onViewRecorded: (...args) => changeInLists((posts) => changeViews(posts, ...args)),
  onPinStatusChange: (...args) => settleInLists((posts) => changePin(posts, ...args)),
  onDeleteSuccess: (key) => takeOutOfLists(key, isPost(key)),
  onDeleteFailed: (key) => takeBackIntoLists(key, isPost(key)),
  onBlock: (author) => takeOutOfLists(author, isBy(author)),
  onBlockFailed: (author) => takeBackIntoLists(author, isBy(author)),
  onNotInterested: (key) => changeInLists((posts) => without(posts, isPost(key))),
  onPostPress(key, post) {
    const postId = knownPosts.keep(key, post)
    navigation.navigate('PostDetailsScreen', { postId, isKnown: true })
  },
})

/**
 * Applies changes that were made to posts on other screens. Only for lists without `SinglePost`:
 * the others call `usePostCallbacks`, which includes this.
 */
export function usePostChanges(changePosts: PostList['change']): void {
  const [list] = useState<PostList>(() => ({ change: changePosts, before: new Map() }))
  useEffect(() => openPostList(list), [list])
}

/**
 * The callbacks that a list passes to its cards: the same object at each render. `changePosts`: the
 * setter of the list's posts, which is also called for changes made in other lists.
 */
export function usePostCallbacks(changePosts: PostList['change']): PostCallbacks {
  const navigation = useAppNavigation()
  const [callbacks] = useState(() => callbacksWith(navigation))
  usePostChanges(changePosts)
  return callbacks
}
