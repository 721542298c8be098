import { useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react'
import { filesIn, type UnsentPlaces } from '@/Core/Storage/unsent'
import { deleteFile, fileInfo, isLasting, makeLasting } from '@/Platform/files/files'

interface KeptOptions<Form> {
  store: Pick<UnsentPlaces, 'read' | 'keep' | 'subscribe'>
  /** The key of this form in the store. */
  place: string
  empty: Form
  /** The fields that hold files. Their files are kept as long as the form. */
  files?: readonly (keyof Form)[]
  /** Whether the form is worth keeping when the app closes; by default after any change. */
  isLoss?(form: Form): boolean
}

/** Moves the files in `value` to permanent storage. Those that cannot be moved stay in place. */
async function withLastingFiles<Value>(value: Value): Promise<Value> {
  const moved = new Map(
    await Promise.all(
      filesIn(value).map(
        async (file) => [file, await makeLasting(file).catch(() => file)] as const,
      ),
    ),
  )
  return JSON.parse(JSON.stringify(value), (_, part) => moved.get(part) ?? part)
}

/**
 * Persists a form and its files until it is sent or discarded. It even survives when Android ends
 * the app, as may happen while the user picks a photo.
 */
export function usePersistedForm<Form extends object>(options: KeptOptions<Form>) {
  const { store, place, empty, files = [], isLoss } = options
  const latest = () => store.read(place) as Partial<Form> | undefined
  const kept = useSyncExternalStore(store.subscribe, latest)
  const filesOf = (form: Partial<Form> = {}) => files.flatMap((name) => filesIn(form[name]))

  const write = (next?: Form) => {
    const former = filesOf(latest())
    store.keep(place, next, !next || !isLoss || isLoss(next))
    const needed = filesOf(next)
    for (const file of former) if (!needed.includes(file)) void deleteFile(file)
  }

  // Hide stored files until they are checked: Android may have deleted some, and a browser can only
  // show them after `fileInfo`.
  const [areFilesThere, setFilesThere] = useState(() => !filesOf(kept).length)
  const findFiles = useEffectEvent(async () => {
    const looked = filesOf(latest()).map(async (file) => ((await fileInfo(file)) ? [] : [file]))
    const gone = (await Promise.all(looked)).flat()
    const isWhole = (value: unknown) => !filesIn(value).some((file) => gone.includes(file))
    const form = latest()
    if (form && gone.length) {
      const found = files.map((name) => {
        const value = form[name]
        if (Array.isArray(value)) return [name, value.filter(isWhole)]
        return [name, isWhole(value) ? value : empty[name]]
      })
      write({ ...empty, ...form, ...Object.fromEntries(found) })
    }
    setFilesThere(true)
  })
  useEffect(() => void findFiles(), [])

  /**
   * Counts how often the form was sent or discarded, so that an `edit` that was still moving files
   * does not bring it back.
   */
  const ends = useRef(0)
  const form = { ...empty, ...kept }
  if (!areFilesThere) for (const name of files) form[name] = empty[name]

  return {
    form,
    /** The user has changed the form, maybe before the app was restarted. */
    isBegun: kept !== undefined,
    /** Changes fields. New files among them are moved to permanent storage first. */
    async edit(fields: Partial<Form>) {
      const before = ends.current
      const isAllThere = filesOf(fields).every(isLasting)
      const changes = isAllThere ? fields : await withLastingFiles(fields)
      if (ends.current === before) write({ ...empty, ...latest(), ...changes })
      else for (const file of filesOf(changes)) void deleteFile(file)
    },
    /** Clears the form and deletes its files, after it was sent or discarded. */
    forget() {
      ends.current += 1
      write()
    },
  }
}

export type KeptForm<Form extends object> = ReturnType<typeof usePersistedForm<Form>>
