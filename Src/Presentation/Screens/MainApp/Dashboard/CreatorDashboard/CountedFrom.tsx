import { Quiet } from '@/Presentation/Components/Card'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { CreatorFigures } from '@/Services/Creator/creatorPosts'

/** From how many posts the figures come: only the newest ones are read. */
export function CountedFrom({ figures: { posts, isPart } }: { figures: CreatorFigures }) {
  const { t } = useTranslation()
  return <Quiet>{t(isPart ? 'creator.countedLatest' : 'creator.counted', { count: posts })}</Quiet>
}
