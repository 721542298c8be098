import { useEffect, useState } from 'react'
import { type AppNavigation, useAppNavigation } from '@/Core/Navigation/routes'
import type { PostReports } from '@/Presentation/Post/Card/post.types'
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

const reportsWith = (navigation: AppNavigation): PostReports => ({
  onLikeSuccess: (...report) => settleInLists((posts) => changeReaction(posts, ...report)),
  onPhotoLikeSuccess: (...report) =>
    settleInLists((posts) => changePhotoReaction(posts, ...report)),
  onVoteSuccess: (...report) => settleInLists((posts) => changeVote(posts, ...report)),
  onViewRecorded: (...report) => changeInLists((posts) => changeViews(posts, ...report)),
  onPinStatusChange: (...report) => settleInLists((posts) => changePin(posts, ...report)),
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

/** Lets a list that shows posts in another way hear what happens to them elsewhere. */
export function usePostChanges(changePosts: PostList['change']): void {
  const [list] = useState<PostList>(() => ({ change: changePosts, before: new Map() }))
  useEffect(() => openPostList(list), [list])
}

/**
 * What a list gives to the cards of its posts: one record for the list's whole life. `changePosts`
 * is the setter of the list's posts; it also hears what happens to them in other lists.
 */
export function usePostReports(changePosts: PostList['change']): PostReports {
  const navigation = useAppNavigation()
  const [reports] = useState(() => reportsWith(navigation))
  usePostChanges(changePosts)
  return reports
}
