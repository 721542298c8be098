import { changeComments } from '@/Services/Posts/listChanges'
import { changeInLists } from '@/Services/Posts/postLists'

type Listener = (postKey: string, by: number) => void

const listeners = new Set<Listener>()

/** So many comments more or less: every card of the post counts along. */
export function countComments(postKey: string, by: number): void {
  changeInLists((posts) => changeComments(posts, postKey, by))
  for (const listener of listeners) listener(postKey, by)
}

/** For those who show a post without a list of posts, such as the pager of short videos. */
export function onCommentCount(listener: Listener): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}
