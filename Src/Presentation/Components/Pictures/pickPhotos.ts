import { showToast } from '@/Platform/dialogs/toast'
import { pickMedia } from '@/Platform/photos/mediaPicker'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { translator } from '@/Presentation/Translations/translator'

/** Lets the user pick up to `max` photos. A toast says if some were left out or unreadable. */
export function pickPhotos(max: number) {
  const t = translator.getT()
  const most = formatDigits(max, translator.language)
  return pickMedia({
    kinds: 'photos',
    max,
    onSkipped: () => showToast({ title: t('createPost.photoSkipped') }),
    onTooMany: () => showToast({ title: t('createPost.onlyFirstPhotos', { most }) }),
  })
}
