import { useState } from 'react'
import { type AppNavigation, useAppNavigation } from '@/Core/Navigation/routes'
import { hidePost } from '@/Services/Posts/hiddenPosts'
import {
  changeFollow,
  changePin,
  changeReaction,
  changeViews,
  changeVote,
  isBy,
  isPost,
  putBack,
  without,
} from '@/Services/Posts/listChanges'
import type { FeedItem } from '@/Services/Posts/records'
import type { PostReports } from './post.types'

type ChangePosts = (change: (posts: FeedItem[]) => FeedItem[]) => void

function reportsTo(changePosts: ChangePosts, navigation: AppNavigation): PostReports {
  /** The list as it was before a post or an author left it, until the server has had its say. */
  const before = new Map<string, FeedItem[]>()

  const takeOut = (name: string, which: (post: FeedItem) => boolean) =>
    changePosts((posts) => {
      const rest = without(posts, which)
      if (rest !== posts) before.set(name, posts)
      return rest
    })
  const takeBack = (name: string, which: (post: FeedItem) => boolean) =>
    changePosts((posts) => putBack(posts, before.get(name) ?? [], which))

  return {
    onLikeSuccess: (...report) => changePosts((posts) => changeReaction(posts, ...report)),
    onFollowSuccess: (...report) => changePosts((posts) => changeFollow(posts, ...report)),
    onVoteSuccess: (...report) => changePosts((posts) => changeVote(posts, ...report)),
    onViewRecorded: (...report) => changePosts((posts) => changeViews(posts, ...report)),
    onPinStatusChange: (...report) => changePosts((posts) => changePin(posts, ...report)),
    onDeleteSuccess: (key) => takeOut(key, isPost(key)),
    onDeleteFailed: (key) => takeBack(key, isPost(key)),
    onBlock: (author) => takeOut(author, isBy(author)),
    onBlockFailed: (author) => takeBack(author, isBy(author)),
    onNotInterested(key) {
      hidePost(key)
      changePosts((posts) => without(posts, isPost(key)))
    },
    onPostPress: (postId) => navigation.navigate('PostDetailsScreen', { postId }),
  }
}

/**
 * What a list gives to the cards of its posts: one record for the list's whole life. `changePosts`
 * is the setter of the list's posts.
 */
export function usePostReports(changePosts: ChangePosts): PostReports {
  const navigation = useAppNavigation()
  const [reports] = useState(() => reportsTo(changePosts, navigation))
  return reports
}
