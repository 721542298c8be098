import { Records } from '../frame/records'
import { defineData, type World } from '../world/world'
import type { Comment } from './comment'
import { seedComments } from './seedComments'

export const commentsOf = defineData((world) => {
  const comments = new Records<Comment>('comment', (comment) => [comment.comment_id])
  for (const comment of seedComments(world)) comments.add(comment)
  return comments
})

export const commentsOn = (world: World, post: number) =>
  commentsOf(world).where((comment) => comment.post === post)

export const commentCount = (world: World, post: number) => commentsOn(world, post).length

export const commentersOf = (world: World, post: number) =>
  new Set(commentsOn(world, post).map(({ writer }) => writer))
