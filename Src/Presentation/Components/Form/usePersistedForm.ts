import { useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react'
import { filesIn, type UnsentPlaces } from '@/Core/Storage/unsent'
import { deleteFile, fileInfo, isLasting, makeLasting } from '@/Platform/files/files'

interface KeptOptions<Form> {
  store: Pick<UnsentPlaces, 'read' | 'keep' | 'subscribe'>
  /** Names the form, where a store has several. */
  place: string
  empty: Form
  /** The fields that hold files. They last as long as the form. */
  files?: readonly (keyof Form)[]
  /** Whether there would be something to lose if the app was closed; after any change when absent. */
  isLoss?(form: Form): boolean
}

/** The same with files that outlive the app; on a phone without room they stay what they are. */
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
 * A form that is there again as it was left, files and all, also after the phone has ended the app, as
 * it may do while somebody picks a photo.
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

  // The system may have cleared some, and a browser has to look for them before it can show any.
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

  /** How often the form was sent or thrown away. */
  const ends = useRef(0)
  const form = { ...empty, ...kept }
  if (!areFilesThere) for (const name of files) form[name] = empty[name]

  return {
    form,
    /** Something was filled in, also before the app was closed. */
    isBegun: kept !== undefined,
    /** A text is there at once, a file as soon as it is sure to stay. */
    async edit(fields: Partial<Form>) {
      const before = ends.current
      const isAllThere = filesOf(fields).every(isLasting)
      const changes = isAllThere ? fields : await withLastingFiles(fields)
      if (ends.current === before) write({ ...empty, ...latest(), ...changes })
      else for (const file of filesOf(changes)) void deleteFile(file)
    },
    /** It was sent or thrown away, and its files with it. */
    forget() {
      ends.current += 1
      write()
    },
  }
}

export type KeptForm<Form extends object> = ReturnType<typeof usePersistedForm<Form>>
