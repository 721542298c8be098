import { pictureIn } from '@/Core/Network/addresses'
import { countOf, fieldPaths, filled, first, flag, shortName, textOf } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import type { ReactionCount } from '@/Services/Posts/reading/records'
import { normalizeBackendTimestamp } from '@/Services/timestamps'
import { getCommentReactionCounts, ownReactionTo } from './reactionCounts'

export interface CommentAuthor {
  name: string
  image?: string
  isVerified: boolean
  userId?: string
  /** Only when a page wrote it. */
  pageId?: string
}

/** One comment of a thread, with its answers. */
export interface PostComment {
  /** By this it is known in lists and to the server. */
  key: string
  /** The server's other id: answers may name either one. */
  id?: string
  /** The comment that this one answers; none at the top level. */
  parentId?: string
  text: string
  /** The address of a photo or a moving picture. */
  picture?: string
  isGif: boolean
  /** ISO time in UTC. */
  createdAt?: string
  author: CommentAuthor
  replies: PostComment[]
  /** May be more than the replies that are there. */
  replyCount: number
  liked: boolean
  likeCount: number
  /** The viewer's kind; null while they have not reacted. */
  reactionType: string | null
  reactionCounts: readonly ReactionCount[]
  /**
   * "sending": the server has not answered yet, so nothing can be done to it. "unlisted": the server
   * has it, but no list that it sent since then has shown it.
   */
  standing?: 'sending' | 'unlisted'
}

const COMMENT = {
  key: fieldPaths('comment_id id'),
  parentId: fieldPaths('parent_id'),
  photo: fieldPaths('image_url'),
  gif: fieldPaths('gif_url'),
  createdAt: fieldPaths('created_at createdAt createdAtIso inserted_at updated_at updatedAt'),
  likes: fieldPaths('like_count likeCount'),
} as const

const AUTHOR = {
  name: fieldPaths('user.name user_name username display_name'),
  image: fieldPaths('user.image user_image avatar'),
  isVerified: fieldPaths('user.is_verified is_verified'),
  userId: fieldPaths('user.user_id user.userId user_id userId user.id'),
  pageId: fieldPaths('page.id pageId page_id page.page_id'),
} as const

/** Ids that stand for a comment only until it has its own, from this phone or from the server. */
export const isPassing = (id: string) => /^(optimistic|buf)_/.test(id)

export const isNumber = (id: string) => /^\d+$/.test(id)

/** The server also says 0 for none. */
function idIn(value: unknown): string | undefined {
  const id = filled(value)
  return id === '0' ? undefined : id
}

function findCommentParentId(comment: unknown): string | undefined {
  const id = idIn(first(comment, COMMENT.parentId))
  return id && !isPassing(id) ? id : undefined
}

/** What a server comment becomes; nothing for one without an id, which nobody could act on. */
export function toComment(value: unknown): PostComment | undefined {
  const key = isRecord(value) && first(value, COMMENT.key, filled)
  if (!key) return undefined
  const id = idIn(value.id)
  const photo = filled(first(value, COMMENT.photo))
  const gif = filled(first(value, COMMENT.gif))
  const picture = pictureIn(photo ?? gif)
  const text = textOf(value.content)
  // Their place says what they answer: `parent_id` may be missing, or the other id of this one.
  const replies = commentsIn(value.replies).map((reply) => ({ ...reply, parentId: key }))
  const total = countOf(first(value, COMMENT.likes))
  const reactionCounts = getCommentReactionCounts(value)
  const liked = flag(value.is_liked) === true
  return {
    key,
    // Of two numbers the other one may be a neighbour's key.
    id: id && isNumber(id) && isNumber(key) ? undefined : id,
    parentId: findCommentParentId(value),
    text,
    picture,
    isGif: Boolean(gif),
    createdAt: first(value, COMMENT.createdAt, (at) => normalizeBackendTimestamp(at) || undefined),
    author: {
      name: shortName(first(value, AUTHOR.name, filled)) ?? '',
      image: first(value, AUTHOR.image, pictureIn),
      isVerified: Boolean(first(value, AUTHOR.isVerified)),
      userId: first(value, AUTHOR.userId, filled),
      pageId: first(value, AUTHOR.pageId, filled),
    },
    replies,
    replyCount: Math.max(replies.length, countOf(value.reply_count)),
    liked,
    likeCount: Math.max(
      total,
      reactionCounts.reduce((sum, { count }) => sum + count, 0),
    ),
    reactionType: liked ? ownReactionTo(value) : null,
    reactionCounts,
  }
}

/** The comments of a list, without those that cannot be read and without repeats. */
export function commentsIn(list: unknown): PostComment[] {
  const comments = new Map<string, PostComment>()
  for (const entry of Array.isArray(list) ? list : []) {
    const comment = toComment(entry)
    if (comment && !comments.has(comment.key)) comments.set(comment.key, comment)
  }
  return [...comments.values()]
}

/** The person, or the page that they act as. */
interface Writer {
  userId?: string | null
  pageId?: string
}

/** A page and a person can have the same number. */
export function isOwnComment({ author }: PostComment, { userId, pageId }: Writer): boolean {
  if (author.pageId) return author.pageId === pageId
  return Boolean(author.userId) && author.userId === userId
}
