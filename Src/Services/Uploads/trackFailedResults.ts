import type { RequestError } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { forgetSentMedia } from './uploadMediaItemsViaSessions'
import type { UploadTask, UploadTaskContext } from './uploadTask.types'

/**
 * Remembers a post or story that was created without usable media, and deletes it before a retry or
 * when the task is discarded. `memoryKey`: where the task's memory has its id.
 */
export function trackFailedResults(
  memoryKey: string,
  deleteResult: (resultId: Id) => Promise<unknown>,
) {
  const removeIfExists = async (resultId: Id) => {
    try {
      await deleteResult(resultId)
    } catch (failure) {
      if ((failure as RequestError).statusCode !== 404) throw failure
    }
  }
  return {
    remember: (task: UploadTaskContext, resultId: Id): void => task.remember(memoryKey, resultId),
    /**
     * Call it at the start of each try. If the last one left an unusable result, deletes it and
     * forgets what was sent, so that everything is uploaded again.
     */
    async deleteBeforeRetry(task: UploadTaskContext): Promise<void> {
      const resultId = task.recall<Id>(memoryKey)
      if (resultId === undefined) return
      await removeIfExists(resultId)
      forgetSentMedia(task)
      task.storePreviousItemKeys(undefined)
      task.remember(memoryKey, undefined)
    },
    /** Call it before a task is discarded: deletes the unusable post or story. */
    async deleteFromServer({ memory }: UploadTask): Promise<void> {
      if (memory[memoryKey] !== undefined) await removeIfExists(memory[memoryKey] as Id)
    },
  }
}
