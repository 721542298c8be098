import { isRecord } from '@/Core/records'
import { unsentByPlace } from '@/Core/Storage/unsent'
import type { NewContestForm } from './submitContest'

const kept = unsentByPlace('contests')
const FORM = 'form'

/** What was filled in and not handed in, also after the app was closed. */
export function readKeptContest(): NewContestForm | undefined {
  const form = kept.read(FORM)
  if (!isRecord(form)) return undefined
  return { ...form, endDate: new Date(form.endDate as string) } as NewContestForm
}

export const keepContest = (form: NewContestForm): void => kept.keep(FORM, form)

/** It was handed in or thrown away. */
export const forgetContest = (): void => kept.keep(FORM, undefined)

/** The contests that a host had before a try without a clear answer. */
export const formerContestsOf = (pageId?: number) =>
  kept.memoryAt(`former of ${pageId ?? 'person'}`)
