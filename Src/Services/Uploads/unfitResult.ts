import type { RequestError } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { forgetSentMedia } from './uploadMediaItemsViaSessions'
import type { UploadTask, UploadTaskContext } from './uploadTask.types'

/**
 * Removes a post or story that was created without usable media, before a retry or when the task is
 * discarded. `name`: the key of its id in the task's memory.
 */
export function unfitResult(name: string, deleteIt: (id: Id) => Promise<unknown>) {
  const remove = async (id: Id) => {
    try {
      await deleteIt(id)
    } catch (failure) {
      if ((failure as RequestError).statusCode !== 404) throw failure
    }
  }
  return {
    note: (run: UploadTaskContext, id: Id): void => run.remember(name, id),
    /** Call it as a job starts: deletes an unusable result of the last try, to upload all again. */
    async replace(run: UploadTaskContext): Promise<void> {
      const id = run.recall<Id>(name)
      if (id === undefined) return
      await remove(id)
      forgetSentMedia(run)
      run.noteFormer(undefined)
      run.remember(name, undefined)
    },
    /** Call it before a task is discarded: deletes the unusable post or story. */
    async remove({ memory }: UploadTask): Promise<void> {
      if (memory[name] !== undefined) await remove(memory[name] as Id)
    },
  }
}
