import type { Actor, Reactions } from '../posts/reactions'

export type Comment = {
  id: number
  comment_id: string
  /** The post, and for an answer the comment it belongs to, by number. */
  post: number
  parent?: number
  writer: Actor
  content: string
  gif_url?: string
  image_url?: string
  created_at: string
  updated_at?: string
  reactions: Reactions
}
