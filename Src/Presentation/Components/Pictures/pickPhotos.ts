import { showToast } from '@/Platform/dialogs/toast'
import { pickMedia } from '@/Platform/photos/mediaPicker'
import { inDigits } from '@/Presentation/Translations/numbers'
import { translator } from '@/Presentation/Translations/translator'

/** Photos of the gallery, `max` at most. Whoever chose more, or one that cannot be read, is told. */
export function pickPhotos(max: number) {
  const t = translator.texts()
  const most = inDigits(max, translator.language)
  return pickMedia({
    kinds: 'photos',
    max,
    onSkipped: () => showToast({ title: t('createPost.photoSkipped') }),
    onTooMany: () => showToast({ title: t('createPost.onlyFirstPhotos', { most }) }),
  })
}
