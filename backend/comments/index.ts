import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { byNewest } from '../frame/records'
import { Refusal } from '../frame/refusal'
import { roomOf } from '../frame/sockets'
import { notify } from '../notifications/notices'
import { isOwnPost, visiblePost } from '../posts/access'
import { postNoticeFields } from '../posts/post'
import { postsOf } from '../posts/posts'
import {
  type Actor,
  pageActor,
  personActor,
  Reactions,
  reactionKinds,
  readActor,
  resolveActor,
} from '../posts/reactions'
import { hasPagePermission, readViewingPage } from '../world/pages'
import { peopleOf } from '../world/people'
import type { Person } from '../world/person'
import { relationsOf } from '../world/relations'
import type { World } from '../world/world'
import type { Comment } from './comment'
import { commentsOf, commentsOn } from './comments'

function serializeWriter(world: World, writer: Actor) {
  const { page, person } = resolveActor(world, writer)
  if (page) {
    const { id, page_id, name, image, is_verified } = page
    return { page: { id, page_id }, user: { name, image, is_verified } }
  }
  return {
    user: person && {
      user_id: person.user_id,
      name: person.name,
      image: person.image,
      is_verified: person.is_verified,
    },
  }
}

function serializeComment(
  world: World,
  comment: Comment,
  actor: Actor | undefined,
  replies: Comment[] = [],
): Record<string, unknown> {
  const ownReaction = comment.reactions.of(actor)
  return {
    id: comment.id,
    comment_id: comment.comment_id,
    parent_id: commentsOf(world).find(comment.parent)?.comment_id,
    content: comment.content,
    gif_url: comment.gif_url,
    image_url: comment.image_url,
    created_at: comment.created_at,
    updated_at: comment.updated_at,
    ...serializeWriter(world, comment.writer),
    replies: replies.map((reply) => serializeComment(world, reply, actor)),
    reply_count: replies.length,
    is_liked: ownReaction !== undefined,
    like_count: comment.reactions.total(),
    reaction_type: ownReaction,
    reaction_counts: comment.reactions.counts(),
  }
}

/** The person behind a comment: its writer, or the owner of the page that wrote it. */
function personBehind(world: World, { writer }: Comment): Person {
  const { page, person } = resolveActor(world, writer)
  return person ?? peopleOf(world).get(page?.owner)
}

function listComments(call: Call) {
  const { world, viewer } = call
  const post = visiblePost(call)
  const page = readViewingPage(call, 'pageId')
  const actor = page ? pageActor(page.id) : viewer && personActor(viewer.id)
  const comments = commentsOn(world, post.id)
    .filter(
      (comment) => !relationsOf(world).areBlocked(viewer?.id, personBehind(world, comment).id),
    )
    .sort(byNewest)
  return call.paginate(comments.filter(({ parent }) => parent === undefined)).map((comment) =>
    serializeComment(
      world,
      comment,
      actor,
      comments.filter(({ parent }) => parent === comment.id),
    ),
  )
}

function writeComment(call: Call) {
  const { world, me } = call
  const post = visiblePost(call)
  const content = call.text('content')?.trim() ?? ''
  const gif_url = call.text('gif_url') || undefined
  if (!content && !gif_url) throw new Refusal(400, 'Please write a comment.')
  if (gif_url && !/^https?:\/\//.test(gif_url)) throw new Refusal(400, 'This is no picture.')
  const repliedTo = call.text('parent_id')
    ? commentsOf(world).get(call.text('parent_id'))
    : undefined
  if (repliedTo && repliedTo.post !== post.id)
    throw new Refusal(400, 'This comment belongs to another post.')
  const writer = readActor(call)
  const id = commentsOf(world).newId()
  const comment = commentsOf(world).add({
    id,
    comment_id: `cm-${id}`,
    post: post.id,
    // Comments have only two levels: a reply to a reply gets the same parent.
    parent: repliedTo?.parent ?? repliedTo?.id,
    writer,
    content,
    gif_url,
    created_at: new Date().toISOString(),
    reactions: new Reactions(),
  })
  const response = serializeComment(world, comment, writer)
  const event = { ...serializeComment(world, comment, undefined), post_id: post.post_id }
  world.services.emit([roomOf.post(post.id)], 'new_comment', event, personBehind(world, comment).id)

  const noticeFields = {
    ...postNoticeFields(post),
    comment: { content },
    actor: me.id,
    actingPage: resolveActor(world, writer).page?.id,
  }
  const author = peopleOf(world).get(post.author)
  const repliedPerson = repliedTo && personBehind(world, repliedTo)
  if (repliedPerson) {
    const recipient_page_id = resolveActor(world, repliedTo.writer).page?.id
    notify(world, repliedPerson, { ...noticeFields, type: 'COMMENT_REPLY', recipient_page_id })
  }
  if (repliedPerson !== author) notify(world, author, { ...noticeFields, type: 'COMMENT' })
  return response
}

/** A comment on a post that the viewer may see. */
function visibleComment(call: Call): Comment {
  const comment = commentsOf(call.world).get(call.param('id'))
  visiblePost(call, String(comment.post))
  return comment
}

function deleteComment(call: Call) {
  const { world, me } = call
  const comment = visibleComment(call)
  const { page, person } = resolveActor(world, comment.writer)
  const isWriter = page ? hasPagePermission(world, me, page, 'can_manage_comments') : person === me
  if (!isWriter && !isOwnPost(world, me, postsOf(world).get(comment.post)))
    throw new Refusal(403, 'You can only delete your own comments.')
  removeWithReplies(world, comment)
}

function removeWithReplies(world: World, comment: Comment) {
  const { post_id } = postsOf(world).get(comment.post)
  const removed = [comment, ...commentsOf(world).where(({ parent }) => parent === comment.id)]
  for (const record of removed) commentsOf(world).remove(record)
  const payload = { commentPublicId: comment.comment_id, post_id }
  world.services.emit([roomOf.post(comment.post)], 'comment_removed', payload)
}

export function register(server: ApiServer) {
  server.get('/posts/:id/comments', { allowsGuests: true }, listComments)
  server.post('/posts/:id/comments', writeComment)
  server.delete('/comments/:id', deleteComment)

  server.post('/comments/:id/like', (call) => {
    const { reactions } = visibleComment(call)
    const actor = readActor(call)
    reactions.toggle(actor, call.choice('type', reactionKinds) ?? 'LIKE')
    return reactions.result(actor)
  })
  server.get('/comments/:id/likes', { allowsGuests: true }, (call) =>
    visibleComment(call)
      .reactions.list()
      .map(({ actor, kind }) => {
        const { page, person } = resolveActor(call.world, actor)
        return {
          id: person?.user_id ?? page?.page_id,
          name: person?.name ?? page?.name,
          image: person?.image ?? page?.image,
          blood_group: person?.blood_group,
          reaction_type: kind,
        }
      }),
  )

  server.staff.makeEditable<Comment & { moderation_status?: string }>('comment', {
    records: commentsOf,
    onChange: (world, comment, previous) => {
      const isRemoved = ['REJECTED', 'DELETED', 'HIDDEN'].includes(comment.moderation_status ?? '')
      if (isRemoved) removeWithReplies(world, comment)
      else if (comment.content !== previous.content) {
        comment.updated_at = new Date().toISOString()
        world.services.emit(
          [roomOf.post(comment.post)],
          'comment_updated',
          {
            commentPublicId: comment.comment_id,
            content: comment.content,
            updatedAt: comment.updated_at,
            post_id: postsOf(world).get(comment.post).post_id,
          },
          personBehind(world, comment).id,
        )
      }
    },
    serialize: (world, comment) => serializeComment(world, comment, undefined),
  })
}
