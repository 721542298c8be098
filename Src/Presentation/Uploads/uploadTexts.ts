import type { Lookup } from '@/Presentation/Translations/keys'
import { inDigits } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'
import type { UploadMessage, UploadTask } from '@/Services/Uploads/uploadTask.types'

type Values = Record<'current' | 'total' | 'speed', string>

/** What a task has to say, in the language of the moment. */
export function uploadMessage(
  message: UploadMessage,
  t: Lookup<'homeScreen'>,
  language: Language,
): string {
  if ('said' in message) return message.said
  const { text, values = {} } = message
  const written = Object.entries(values).map(([name, value]) => [name, inDigits(value, language)])
  return t(`uploads.messages.${text}`, Object.fromEntries(written) as Values)
}

export const percentText = (
  { progress }: Pick<UploadTask, 'progress'>,
  t: Lookup<'homeScreen'>,
  language: Language,
): string =>
  progress === undefined ? '' : t('uploads.percent', { percent: inDigits(progress, language) })
