import type { RequestError } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { forgetSentMedia } from './uploadMediaItemsViaSessions'
import type { UploadTask, UploadTaskContext } from './uploadTask.types'

/** What the server has made for a task, but with nothing that can be seen. `name`: how the task remembers it. */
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
    /** Before a task begins again: everything goes out anew, and what is empty goes. */
    async replace(run: UploadTaskContext): Promise<void> {
      const id = run.recall<Id>(name)
      if (id === undefined) return
      await remove(id)
      forgetSentMedia(run)
      run.noteFormer(undefined)
      run.remember(name, undefined)
    },
    /** Before a person gives a task up. */
    async remove({ memory }: UploadTask): Promise<void> {
      if (memory[name] !== undefined) await remove(memory[name] as Id)
    },
  }
}
