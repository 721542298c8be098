import type { RequestError } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { forgetSentMedia } from '@/Services/Uploads/uploadMediaItemsViaSessions'
import type { UploadTask, UploadTaskContext } from '@/Services/Uploads/uploadTask.types'
import { deletePost } from './postActions'

const UNFIT = 'unfitPost'

/** The server has made the post, but nothing that can be seen of its photos or video. */
export const noteUnfitPost = (run: UploadTaskContext, id: Id): void => run.remember(UNFIT, id)

async function remove(id: unknown): Promise<void> {
  try {
    await deletePost(id as Id)
  } catch (failure) {
    if ((failure as RequestError).statusCode !== 404) throw failure
  }
}

/** Before a task begins again: everything goes out anew, and the empty post leaves the profile. */
export async function replaceUnfitPost(run: UploadTaskContext): Promise<void> {
  const id = run.recall<Id>(UNFIT)
  if (id === undefined) return
  await remove(id)
  forgetSentMedia(run)
  run.noteFormer(undefined)
  run.remember(UNFIT, undefined)
}

/** Before a person gives a task up. */
export async function removeUnfitPost({ memory }: UploadTask): Promise<void> {
  if (memory[UNFIT] !== undefined) await remove(memory[UNFIT])
}
