import type { TranslateFunction } from '@/Presentation/Translations/keys'
import { formatDigits } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'
import type { UploadTask, UploadText } from '@/Services/Uploads/uploadTask.types'

type Values = Record<'current' | 'total' | 'itemType' | 'speed' | 'percent', string>

const TEXTS_BY_KIND = ['starting', 'preparing', 'finishing', 'shared'] as const
type TextByKind = (typeof TEXTS_BY_KIND)[number]
const hasTextByKind = (text: UploadText): text is TextByKind =>
  TEXTS_BY_KIND.includes(text as TextByKind)

/**
 * The status text of an upload. `said` is an error text from the server: it stays in the language
 * in which it was stored.
 */
export function uploadMessage(
  { kind, message }: Pick<UploadTask, 'kind' | 'message'>,
  t: TranslateFunction<'homeScreen'>,
  language: Language,
): string {
  if ('said' in message) return message.said
  const { text, values = {} } = message
  if (hasTextByKind(text)) return t(`uploads.ownWords.${kind}.${text}`)
  const formattedValues = Object.entries(values).map(([name, value]) => [
    name,
    value === 'photo' || value === 'video'
      ? t(`uploads.items.${value}`)
      : formatDigits(value, language),
  ])
  return t(`uploads.messages.${text}`, Object.fromEntries(formattedValues) as Values)
}

export const percentText = (
  { progress }: Pick<UploadTask, 'progress'>,
  t: TranslateFunction<'homeScreen'>,
  language: Language,
): string =>
  progress === undefined ? '' : t('uploads.percent', { percent: formatDigits(progress, language) })
