import type { Lookup } from '@/Presentation/Translations/keys'
import { inDigits } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'
import type { UploadTask, UploadText } from '@/Services/Uploads/uploadTask.types'

type Values = Record<'current' | 'total' | 'itemType' | 'speed' | 'percent', string>

const OWN_WORDS = ['starting', 'preparing', 'finishing', 'shared'] as const
type OwnWord = (typeof OWN_WORDS)[number]
const isOwnWord = (text: UploadText): text is OwnWord => OWN_WORDS.includes(text as OwnWord)

/** The status text of an upload. Server errors stay in the language in which they were stored. */
export function uploadMessage(
  { kind, message }: Pick<UploadTask, 'kind' | 'message'>,
  t: Lookup<'homeScreen'>,
  language: Language,
): string {
  if ('said' in message) return message.said
  const { text, values = {} } = message
  if (isOwnWord(text)) return t(`uploads.ownWords.${kind}.${text}`)
  const written = Object.entries(values).map(([name, value]) => [
    name,
    value === 'photo' || value === 'video'
      ? t(`uploads.items.${value}`)
      : inDigits(value, language),
  ])
  return t(`uploads.messages.${text}`, Object.fromEntries(written) as Values)
}

export const percentText = (
  { progress }: Pick<UploadTask, 'progress'>,
  t: Lookup<'homeScreen'>,
  language: Language,
): string =>
  progress === undefined ? '' : t('uploads.percent', { percent: inDigits(progress, language) })
