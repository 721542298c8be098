import { isRecord } from '@/Core/records'
import { unsentByPlace } from '@/Core/Storage/unsent'
import type { PlaceValue } from '@/Presentation/Location/placeValue'
import type { PageCategory } from '@/Presentation/Profile/pageCategories'

export interface PageTexts extends PlaceValue {
  name: string
  category: PageCategory | ''
  bio: string
  website: string
}

const kept = unsentByPlace('pages')

/** What was filled in, also after the phone has ended the app, as it may do while one picks a photo. */
export function readKeptPage(): PageTexts | undefined {
  const texts = kept.read('form')
  return isRecord(texts) ? (texts as unknown as PageTexts) : undefined
}

/** Nothing: it was sent or thrown away. */
export const keepPage = (texts: PageTexts | undefined): void => kept.keep('form', texts)

/** The pages that there were before a try without a clear answer. */
export const formerPages = kept.memoryAt('former')
