import { fieldPaths, nonEmptyText, readField, textOrEmpty } from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import { joinRoom, onEvent } from '@/Services/Realtime/realtime'
import { isNumericId, toComment } from './comment'
import type { CommentEvent } from './commentEvents'

const EVENT_ID = fieldPaths('commentPublicId commentId comment_id id')

const parseEventId = (event: unknown) => readField(event, EVENT_ID, nonEmptyText) ?? ''

/** Reports live changes to a post's comments until the returned function is called. */
export function onLiveComments(
  postId: string,
  onChange: (event: CommentEvent) => void,
): () => void {
  /**
   * Whether an event is for another post. False if unsure: a post has a numeric id and a text id,
   * and only ids of the same kind can be compared.
   */
  const isForOtherPost = (event: Record<string, unknown>) => {
    const id = textOrEmpty(event.post_id)
    return id !== '' && id !== postId && isNumericId(id) === isNumericId(postId)
  }
  const on = (name: string, parse: (event: Record<string, unknown>) => CommentEvent | undefined) =>
    onEvent(name, (event) => {
      const change = isRecord(event) && !isForOtherPost(event) && parse(event)
      if (change) onChange(change)
    })
  const unsubscribers = [
    joinRoom({ joinEvent: 'join_post', leaveEvent: 'leave_post', id: postId }),
    on('new_comment', (event) => {
      const comment = toComment(event)
      return comment && { type: 'stored', comment }
    }),
    on('comment_updated', (event) => {
      const { content: text } = event
      return typeof text === 'string'
        ? { type: 'edited', id: parseEventId(event), text }
        : undefined
    }),
    on('comment_removed', (event) => ({ type: 'deleted', id: parseEventId(event) })),
  ]
  return () => {
    for (const unsubscribe of unsubscribers) unsubscribe()
  }
}
