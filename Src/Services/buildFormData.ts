import { appendFile } from '@/Platform/files/files'
import type { FilePart } from '@/Platform/files/files.types'

type Field = string | number | boolean | FilePart | readonly FilePart[] | null | undefined

/** Builds form data from texts and files, without the fields that are null or undefined. */
export function buildFormData(fields: Readonly<Record<string, Field>>): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) {
    if (value === undefined || value === null) continue
    if (typeof value !== 'object') form.append(name, String(value))
    else for (const file of [value].flat()) appendFile(form, name, file)
  }
  return form
}
