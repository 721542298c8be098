import type { UploadTaskContext } from '@/Services/Uploads/uploadTask.types'

/** A fake context for an upload job. Those that share `keysByTask` see each other's results. */
export function taskContext(keysByTask: Record<string, readonly string[] | undefined> = {}) {
  const id = String(Object.keys(keysByTask).length)
  keysByTask[id] = undefined
  const memory: Record<string, unknown> = {}
  return {
    signal: new AbortController().signal,
    report: jest.fn(),
    recall: (name: string) => memory[name],
    remember(name: string, value: unknown) {
      memory[name] = value
    },
    previousItemKeys: () => keysByTask[id],
    storePreviousItemKeys(keys?: readonly string[]) {
      keysByTask[id] = keys
    },
    claimItemKey(key: string) {
      for (const [otherId, keys] of Object.entries(keysByTask))
        if (otherId !== id && keys) keysByTask[otherId] = [...keys, key]
    },
  } as unknown as UploadTaskContext
}
