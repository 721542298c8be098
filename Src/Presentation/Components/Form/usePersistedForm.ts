import { useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react'
import { type DraftStore, findLocalFiles } from '@/Core/Storage/unsent'
import { deleteFile, fileInfo, isLasting, makeLasting } from '@/Platform/files/files'

interface PersistedFormOptions<Form> {
  store: Pick<DraftStore, 'read' | 'keep' | 'subscribe'>
  /** The key of this form in the store. */
  storageKey: string
  empty: Form
  /** The fields that hold files. Their files are kept as long as the form. */
  files?: readonly (keyof Form)[]
  /** Whether the form is worth keeping when the app closes; by default after any change. */
  isWorthKeeping?(form: Form): boolean
  /** The form that is being sent, if any. Its files are not deleted when this one changes. */
  formInFlight?(): unknown
}

/** Moves the files in `value` to permanent storage. Those that cannot be moved stay in place. */
async function makeFilesLasting<Value>(value: Value): Promise<Value> {
  const newPaths = new Map(
    await Promise.all(
      findLocalFiles(value).map(
        async (file) => [file, await makeLasting(file).catch(() => file)] as const,
      ),
    ),
  )
  return JSON.parse(JSON.stringify(value), (_, part) => newPaths.get(part) ?? part)
}

/**
 * Persists a form and its files until it is sent or discarded. It even survives when Android ends
 * the app, as may happen while the user picks a photo.
 */
export function usePersistedForm<Form extends object>(options: PersistedFormOptions<Form>) {
  const { store, storageKey, empty, files = [], isWorthKeeping, formInFlight } = options
  const readStored = () => store.read(storageKey) as Partial<Form> | undefined
  const stored = useSyncExternalStore(store.subscribe, readStored)
  const filesInForm = (form: Partial<Form> = {}) =>
    files.flatMap((name) => findLocalFiles(form[name]))

  const save = (next?: Form) => {
    const previousFiles = filesInForm(readStored())
    store.keep(storageKey, next, !next || !isWorthKeeping || isWorthKeeping(next))
    const needed = [...filesInForm(next), ...findLocalFiles(formInFlight?.())]
    for (const file of previousFiles) if (!needed.includes(file)) void deleteFile(file)
  }

  // Hide stored files until they are checked: Android may have deleted some, and a browser can only
  // show them after `fileInfo`.
  const [areFilesChecked, setFilesChecked] = useState(() => !filesInForm(stored).length)
  const checkFiles = useEffectEvent(async () => {
    const checks = filesInForm(readStored()).map(async (file) =>
      (await fileInfo(file)) ? [] : [file],
    )
    const missingFiles = (await Promise.all(checks)).flat()
    const hasAllFiles = (value: unknown) =>
      !findLocalFiles(value).some((file) => missingFiles.includes(file))
    const form = readStored()
    if (form && missingFiles.length) {
      const checkedFields = files.map((name) => {
        const value = form[name]
        if (Array.isArray(value)) return [name, value.filter(hasAllFiles)]
        return [name, hasAllFiles(value) ? value : empty[name]]
      })
      save({ ...empty, ...form, ...Object.fromEntries(checkedFields) })
    }
    setFilesChecked(true)
  })
  useEffect(() => void checkFiles(), [])

  /**
   * Counts how often the form was sent or discarded, so that an `edit` that was still moving files
   * does not bring it back.
   */
  const clearCount = useRef(0)
  const form = { ...empty, ...stored }
  if (!areFilesChecked) for (const name of files) form[name] = empty[name]

  return {
    form,
    /** The user has changed the form, maybe before the app was restarted. */
    isChanged: stored !== undefined,
    /** Changes fields. New files among them are moved to permanent storage first. */
    async edit(fields: Partial<Form>) {
      const countBefore = clearCount.current
      const areAllLasting = filesInForm(fields).every(isLasting)
      const changes = areAllLasting ? fields : await makeFilesLasting(fields)
      if (clearCount.current === countBefore) save({ ...empty, ...readStored(), ...changes })
      else for (const file of filesInForm(changes)) void deleteFile(file)
    },
    /** Clears the form and deletes its files, after it was sent or discarded. */
    forget() {
      clearCount.current += 1
      save()
    },
  }
}

export type PersistedForm<Form extends object> = ReturnType<typeof usePersistedForm<Form>>
