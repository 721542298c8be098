import { parseImageUrl } from '@/Core/Network/baseUrls'
import {
  countOrZero,
  fieldPaths,
  nonEmptyText,
  parseBoolean,
  parseName,
  readField,
  textOrEmpty,
} from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import type { ReactionCount } from '@/Services/Posts/reading/records'
import { normalizeBackendTimestamp } from '@/Services/timestamps'
import { getCommentReactionCounts, parseOwnReaction } from './reactionCounts'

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

const COMMENT_PATHS = {
  key: fieldPaths('comment_id id'),
  parentId: fieldPaths('parent_id'),
  photo: fieldPaths('image_url'),
  gif: fieldPaths('gif_url'),
  createdAt: fieldPaths('created_at createdAt createdAtIso inserted_at updated_at updatedAt'),
  likes: fieldPaths('like_count likeCount'),
} as const

const AUTHOR_PATHS = {
  name: fieldPaths('user.name user_name username display_name'),
  image: fieldPaths('user.image user_image avatar'),
  isVerified: fieldPaths('user.is_verified is_verified'),
  userId: fieldPaths('user.user_id user.userId user_id userId user.id'),
  pageId: fieldPaths('page.id pageId page_id page.page_id'),
} as const

/** Whether an id is temporary. Both the app and the server give new comments such ids at first. */
export const isTempId = (id: string) => /^(optimistic|buf)_/.test(id)

export const isNumericId = (id: string) => /^\d+$/.test(id)

/** The server may send 0 for "no id". */
function parseCommentId(value: unknown): string | undefined {
  const id = nonEmptyText(value)
  return id === '0' ? undefined : id
}

function findCommentParentId(comment: unknown): string | undefined {
  const id = parseCommentId(readField(comment, COMMENT_PATHS.parentId))
  return id && !isTempId(id) ? id : undefined
}

/** Parses a server comment; `undefined` if it has no id, as nothing could be done with it. */
export function toComment(value: unknown): PostComment | undefined {
  const key = isRecord(value) && readField(value, COMMENT_PATHS.key, nonEmptyText)
  if (!key) return undefined
  const id = parseCommentId(value.id)
  const photo = nonEmptyText(readField(value, COMMENT_PATHS.photo))
  const gif = nonEmptyText(readField(value, COMMENT_PATHS.gif))
  const picture = parseImageUrl(photo ?? gif)
  const text = textOrEmpty(value.content)
  // A reply's own `parent_id` may be missing, or be the other id of this comment.
  const replies = parseComments(value.replies).map((reply) => ({ ...reply, parentId: key }))
  const likeTotal = countOrZero(readField(value, COMMENT_PATHS.likes))
  const reactionCounts = getCommentReactionCounts(value)
  const liked = parseBoolean(value.is_liked) === true
  return {
    key,
    // Drop `id` if both ids are numbers: it could equal the key of another comment.
    id: id && isNumericId(id) && isNumericId(key) ? undefined : id,
    parentId: findCommentParentId(value),
    text,
    picture,
    isGif: Boolean(gif),
    createdAt: readField(
      value,
      COMMENT_PATHS.createdAt,
      (at) => normalizeBackendTimestamp(at) || undefined,
    ),
    author: {
      name: parseName(readField(value, AUTHOR_PATHS.name, nonEmptyText)) ?? '',
      image: readField(value, AUTHOR_PATHS.image, parseImageUrl),
      isVerified: Boolean(readField(value, AUTHOR_PATHS.isVerified)),
      userId: readField(value, AUTHOR_PATHS.userId, nonEmptyText),
      pageId: readField(value, AUTHOR_PATHS.pageId, nonEmptyText),
    },
    replies,
    replyCount: Math.max(replies.length, countOrZero(value.reply_count)),
    liked,
    likeCount: Math.max(
      likeTotal,
      reactionCounts.reduce((sum, { count }) => sum + count, 0),
    ),
    reactionType: liked ? parseOwnReaction(value) : null,
    reactionCounts,
  }
}

/** Parses a list of comments, without invalid ones and duplicates. */
export function parseComments(list: unknown): PostComment[] {
  const comments = new Map<string, PostComment>()
  for (const entry of Array.isArray(list) ? list : []) {
    const comment = toComment(entry)
    if (comment && !comments.has(comment.key)) comments.set(comment.key, comment)
  }
  return [...comments.values()]
}

/** The user, the page that they act as, or both. */
interface Viewer {
  userId?: string | null
  pageId?: string
}

/** Never compares a page's id with a person's: they can be equal. */
export function isOwnComment({ author }: PostComment, { userId, pageId }: Viewer): boolean {
  if (author.pageId) return author.pageId === pageId
  return Boolean(author.userId) && author.userId === userId
}
