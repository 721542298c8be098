import { SecondaryText } from '@/Presentation/Components/Cards/Card'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { CreatorFigures } from '@/Services/Creator/creatorPosts'

/** Tells how many posts the figures cover, and whether these are only the newest ones. */
export function PostCountNote({ figures: { posts, isIncomplete } }: { figures: CreatorFigures }) {
  const { t, language } = useTranslation()
  const count = formatDigits(posts, language)
  return (
    <SecondaryText>
      {t(isIncomplete ? 'creator.countedLatest' : 'creator.counted', { count })}
    </SecondaryText>
  )
}
