/*
 * Holds the posts of a server state, starting with the seed posts, each registered under its
 * `post_id`.
 */
import { Records } from '../frame/records'
import { defineData } from '../state/serverState'
import type { Post } from './post'
import { seedPosts } from './seed/seedPosts'

export const postsOf = defineData((state) => {
  const posts = new Records<Post>('post', (post) => [post.post_id])
  for (const post of seedPosts(state)) posts.add(post)
  return posts
})
