import { appendFile } from '@/Platform/files/files'
import type { FilePart } from '@/Platform/files/files.types'

type Field = string | number | boolean | FilePart | readonly FilePart[] | null | undefined

/** A form of texts and files; fields without a value are left out. */
export function formOf(fields: Readonly<Record<string, Field>>): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) {
    if (value === undefined || value === null) continue
    if (typeof value !== 'object') form.append(name, String(value))
    else for (const file of [value].flat()) appendFile(form, name, file)
  }
  return form
}
