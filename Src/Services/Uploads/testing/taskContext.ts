import type { UploadTaskContext } from '@/Services/Uploads/uploadTask.types'

/** A fake context for an upload job. Jobs with the same `others` know each other's results. */
export function taskContext(others: Record<string, readonly string[] | undefined> = {}) {
  const id = String(Object.keys(others).length)
  others[id] = undefined
  const memory: Record<string, unknown> = {}
  return {
    signal: new AbortController().signal,
    report: jest.fn(),
    recall: (name: string) => memory[name],
    remember(name: string, value: unknown) {
      memory[name] = value
    },
    former: () => others[id],
    noteFormer(keys?: readonly string[]) {
      others[id] = keys
    },
    claim(key: string) {
      for (const [other, keys] of Object.entries(others))
        if (other !== id && keys) others[other] = [...keys, key]
    },
  } as unknown as UploadTaskContext
}
