/*
 * Keeps the comments, starting with the seeded ones, and answers questions about those of one
 * post. Posts are named by their number here, not by post_id.
 */
import { Records } from '../frame/records'
import { defineData, type ServerState } from '../state/serverState'
import type { Comment } from './comment'
import { seedComments } from './seedComments'

export const commentsOf = defineData((state) => {
  // Comments can also be found by comment_id, not just by number.
  const comments = new Records<Comment>('comment', (comment) => [comment.comment_id])
  for (const comment of seedComments(state)) comments.add(comment)
  return comments
})

export const commentsOn = (state: ServerState, post: number) =>
  commentsOf(state).where((comment) => comment.post === post)

/**
 * Replies count too.
 */
export const commentCount = (state: ServerState, post: number) => commentsOn(state, post).length

export const commentersOf = (state: ServerState, post: number) =>
  new Set(commentsOn(state, post).map(({ writer }) => writer))
