import { changeComments } from '@/Services/Posts/listChanges'
import { changeInLists } from '@/Services/Posts/postLists'

/** So many comments more or less: every card of the post counts along. */
export const countComments = (postKey: string, by: number): void =>
  changeInLists((posts) => changeComments(posts, postKey, by))
