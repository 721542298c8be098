/*
 * Serves the calls to list, write, delete and like comments, and lets staff edit them. A call
 * first checks that the caller may see the post, then works out whether a person or a page is
 * acting. New, edited and removed comments are announced to the room of the post, and new ones
 * also lead to notices. Threads have two levels, a rule that writeComment keeps and that listing
 * and removal rely on.
 */
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { byNewest } from '../frame/records'
import { roomOf } from '../frame/sockets'
import { notify } from '../notifications/notices'
import { findVisiblePost, isOwnPost } from '../posts/access'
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
import { hasPagePermission, readViewingPage } from '../state/pages'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import { relationsOf } from '../state/relations'
import type { ServerState } from '../state/serverState'
import type { Comment } from './comment'
import { commentsOf, commentsOn } from './comments'

function serializeWriter(state: ServerState, writer: Actor) {
  const { page, person } = resolveActor(state, writer)
  if (page) {
    const { id, page_id, name, image, is_verified } = page
    // A page's comment has its name and picture in user, like a person's, but no user_id.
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
  state: ServerState,
  comment: Comment,
  viewingActor: Actor | undefined,
  replies: Comment[] = [],
): Record<string, unknown> {
  const ownReaction = comment.reactions.kindBy(viewingActor)
  // Replies are what the caller passes in, so reply_count is 0 in events and for staff.
  return {
    id: comment.id,
    comment_id: comment.comment_id,
    parent_id: commentsOf(state).find(comment.parent)?.comment_id,
    content: comment.content,
    gif_url: comment.gif_url,
    image_url: comment.image_url,
    created_at: comment.created_at,
    updated_at: comment.updated_at,
    ...serializeWriter(state, comment.writer),
    replies: replies.map((reply) => serializeComment(state, reply, viewingActor)),
    reply_count: replies.length,
    is_liked: ownReaction !== undefined,
    like_count: comment.reactions.total(),
    reaction_type: ownReaction,
    reaction_counts: comment.reactions.counts(),
  }
}

/** The person behind a comment: its writer, or the owner of the page that wrote it. */
function responsiblePerson(state: ServerState, { writer }: Comment): Person {
  const { page, person } = resolveActor(state, writer)
  return person ?? peopleOf(state).get(page?.owner)
}

function listComments(call: Call) {
  const { state, viewer } = call
  const post = findVisiblePost(call)
  const page = readViewingPage(call, 'pageId')
  // Seen as a page, the reactions marked as own are the page's, not the person's. A guest has no
  // actor.
  const viewingActor = page ? pageActor(page.id) : viewer && personActor(viewer.id)
  // Drops both comments and replies of blocked people. The replies under a dropped comment vanish
  // with it, since they are listed through their parent.
  const comments = commentsOn(state, post.id)
    .filter(
      (comment) => !relationsOf(state).areBlocked(viewer?.id, responsiblePerson(state, comment).id),
    )
    .sort(byNewest)
  // Just top-level comments count for the page size: with a limit of 1 and a thread of two
  // replies, the answer is one comment holding both.
  return call.paginate(comments.filter(({ parent }) => parent === undefined)).map((comment) =>
    serializeComment(
      state,
      comment,
      viewingActor,
      comments.filter(({ parent }) => parent === comment.id),
    ),
  )
}

function writeComment(call: Call) {
  const { state, me } = call
  const post = findVisiblePost(call)
  const content = call.text('content')?.trim() ?? ''
  const gif_url = call.text('gif_url') || undefined
  if (!content && !gif_url) throw new HttpError(400, 'Please write a comment.')
  // Lets through http and https addresses alone, so "javascript:alert(1)" gets a 400.
  if (gif_url && !/^https?:\/\//.test(gif_url)) throw new HttpError(400, 'This is no picture.')
  const repliedTo = call.text('parent_id')
    ? commentsOf(state).get(call.text('parent_id'))
    : undefined
  if (repliedTo && repliedTo.post !== post.id)
    throw new HttpError(400, 'This comment belongs to another post.')
  const writer = readActor(call)
  // Taken after the checks, so a refused comment leaves nothing behind, and before the record is
  // built, as comment_id contains it: 57 gives "cm-57".
  const id = commentsOf(state).newId()
  const comment = commentsOf(state).add({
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
  const response = serializeComment(state, comment, writer)
  // Everyone in the room gets the same event, so it is serialized without a viewer.
  const event = { ...serializeComment(state, comment, undefined), post_id: post.post_id }
  state.services.emit(
    [roomOf.post(post.id)],
    'new_comment',
    event,
    responsiblePerson(state, comment).id,
  )

  const noticeFields = {
    ...postNoticeFields(post),
    comment: { content },
    actor: me.id,
    actingPage: resolveActor(state, writer).page?.id,
  }
  const postAuthor = peopleOf(state).get(post.author)
  // For a reply to a reply, this is the writer of that reply, not of the comment above it.
  const repliedPerson = repliedTo && responsiblePerson(state, repliedTo)
  if (repliedPerson) {
    // Set if the answered comment was written by a page; the notice itself goes to the page's
    // owner.
    const recipient_page_id = resolveActor(state, repliedTo.writer).page?.id
    notify(state, repliedPerson, { ...noticeFields, type: 'COMMENT_REPLY', recipient_page_id })
  }
  // An answer to the post author's own comment sends them one notice, COMMENT_REPLY, and not a
  // second one for the post.
  if (repliedPerson !== postAuthor) notify(state, postAuthor, { ...noticeFields, type: 'COMMENT' })
  return response
}

/** A comment on a post that the viewer may see. */
function findVisibleComment(call: Call): Comment {
  const comment = commentsOf(call.state).get(call.param('id'))
  // Called for its check alone: a comment is as visible as its post.
  findVisiblePost(call, String(comment.post))
  return comment
}

function deleteComment(call: Call) {
  const { state, me } = call
  const comment = findVisibleComment(call)
  const { page, person } = resolveActor(state, comment.writer)
  // A page's comment can be deleted by whoever has this right on the page, not just by the one who
  // wrote it.
  const isWriter = page ? hasPagePermission(state, me, page, 'can_manage_comments') : person === me
  if (!isWriter && !isOwnPost(state, me, postsOf(state).get(comment.post)))
    throw new HttpError(403, 'You can only delete your own comments.')
  removeWithReplies(state, comment)
}

function removeWithReplies(state: ServerState, comment: Comment) {
  const { post_id } = postsOf(state).get(comment.post)
  // One step down is enough, as replies have none of their own. For a reply the list is that reply
  // alone.
  const removed = [comment, ...commentsOf(state).where(({ parent }) => parent === comment.id)]
  for (const record of removed) commentsOf(state).remove(record)
  // Names the given comment alone, so clients have to drop its replies themselves.
  const payload = { commentPublicId: comment.comment_id, post_id }
  state.services.emit([roomOf.post(comment.post)], 'comment_removed', payload)
}

export function register(server: ApiServer) {
  server.get('/posts/:id/comments', { allowsGuests: true }, listComments)
  server.post('/posts/:id/comments', writeComment)
  server.delete('/comments/:id', deleteComment)

  server.post('/comments/:id/like', (call) => {
    const { reactions } = findVisibleComment(call)
    const actor = readActor(call)
    reactions.toggle(actor, call.choice('type', reactionKinds) ?? 'LIKE')
    return reactions.summaryFor(actor)
  })
  server.get('/comments/:id/likes', { allowsGuests: true }, (call) =>
    findVisibleComment(call)
      .reactions.list()
      .map(({ actor, kind }) => {
        const { page, person } = resolveActor(call.state, actor)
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
    onChange: (state, comment, previous) => {
      const isRemoved = ['REJECTED', 'DELETED', 'HIDDEN'].includes(comment.moderation_status ?? '')
      // Hiding counts as removal: the record goes, together with its replies, and a changed text
      // in the same edit no longer matters.
      if (isRemoved) removeWithReplies(state, comment)
      else if (comment.content !== previous.content) {
        // Set for a change of the text alone; other edits that keep the comment send no event.
        comment.updated_at = new Date().toISOString()
        state.services.emit(
          [roomOf.post(comment.post)],
          'comment_updated',
          {
            commentPublicId: comment.comment_id,
            content: comment.content,
            updatedAt: comment.updated_at,
            post_id: postsOf(state).get(comment.post).post_id,
          },
          responsiblePerson(state, comment).id,
        )
      }
    },
    serialize: (state, comment) => serializeComment(state, comment, undefined),
  })
}
