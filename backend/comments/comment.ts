import type { Actor, Reactions } from '../posts/reactions'

export type Comment = {
  id: number
  comment_id: string
  /** `id` of the post. `parent`: for a reply, `id` of the comment that it belongs to. */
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
