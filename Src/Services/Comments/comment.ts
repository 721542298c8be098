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
  /** Set only if a page wrote the comment. */
  pageId?: string
}

/** A comment with its replies. */
export interface PostComment {
  /** The id in server calls and in lists. A new comment may have a temporary one at first. */
  key: string
  /** The server's other id of the comment: replies and live events may refer to either. */
  id?: string
  /** For a reply: the id of the top-level comment that it belongs to. */
  parentId?: string
  text: string
  /** The URL of a photo or GIF. */
  picture?: string
  isGif: boolean
  /** ISO time in UTC. */
  createdAt?: string
  author: CommentAuthor
  replies: PostComment[]
  /** May be more than `replies` holds, as the server need not send all of them. */
  replyCount: number
  liked: boolean
  likeCount: number
  /** The viewer's reaction; null if they have not reacted. */
  reactionType: string | null
  reactionCounts: readonly ReactionCount[]
  /**
   * "sending": there is no response yet, so the comment cannot be liked or deleted. "unlisted": the
   * server has stored it, but its lists do not include it yet.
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

/** Whether an id is temporary. Both the app and the server give new comments such ids at first. */
export const isTempId = (id: string) => /^(optimistic|buf)_/.test(id)

export const isNumber = (id: string) => /^\d+$/.test(id)

/** The server may send 0 for "no id". */
function idIn(value: unknown): string | undefined {
  const id = filled(value)
  return id === '0' ? undefined : id
}

function findCommentParentId(comment: unknown): string | undefined {
  const id = idIn(first(comment, COMMENT.parentId))
  return id && !isTempId(id) ? id : undefined
}

/** Parses a server comment; `undefined` if it has no id, as nothing could be done with it. */
export function toComment(value: unknown): PostComment | undefined {
  const key = isRecord(value) && first(value, COMMENT.key, filled)
  if (!key) return undefined
  const id = idIn(value.id)
  const photo = filled(first(value, COMMENT.photo))
  const gif = filled(first(value, COMMENT.gif))
  const picture = pictureIn(photo ?? gif)
  const text = textOf(value.content)
  // A reply's own `parent_id` may be missing, or be the other id of this comment.
  const replies = commentsIn(value.replies).map((reply) => ({ ...reply, parentId: key }))
  const total = countOf(first(value, COMMENT.likes))
  const reactionCounts = getCommentReactionCounts(value)
  const liked = flag(value.is_liked) === true
  return {
    key,
    // Drop `id` if both ids are numbers: it could equal the key of another comment.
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

/** Parses a list of comments, without invalid ones and duplicates. */
export function commentsIn(list: unknown): PostComment[] {
  const comments = new Map<string, PostComment>()
  for (const entry of Array.isArray(list) ? list : []) {
    const comment = toComment(entry)
    if (comment && !comments.has(comment.key)) comments.set(comment.key, comment)
  }
  return [...comments.values()]
}

/** The user, the page that they act as, or both. */
interface Writer {
  userId?: string | null
  pageId?: string
}

/** Never compares a page's id with a person's: they can be equal. */
export function isOwnComment({ author }: PostComment, { userId, pageId }: Writer): boolean {
  if (author.pageId) return author.pageId === pageId
  return Boolean(author.userId) && author.userId === userId
}
