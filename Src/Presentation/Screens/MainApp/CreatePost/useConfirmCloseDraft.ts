import { useState } from 'react'
import { useClose } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isEmptyDraft, type PostDraft } from '@/Services/Posts/drafts/draft'
import { isSafe } from '@/Services/Posts/drafts/draftCopies'
import { readWholeDraft, useFreshStart } from '@/Services/Posts/drafts/drafts'
import type { Composer } from './useComposer'

/** What the app adds by itself says nothing. */
const writtenIn = ({ photos, lostPhotos: _, ...draft }: PostDraft) =>
  JSON.stringify({ ...draft, photos: photos.map(({ small: _small, ...photo }) => photo) })

/** Nothing that was written goes without a question. */
export function useConfirmCloseDraft(composer: Composer, isSaving: boolean): () => void {
  const { name, draft, editing, original, throwAway } = composer
  const close = useClose()
  const { t } = useTranslation()
  const [opened] = useState(() => writtenIn(original ?? (name ? readWholeDraft(name) : draft)))
  useFreshStart(name)

  const leave = () => {
    const isChanged = writtenIn(draft) !== opened
    // It would lie over what becomes of the post elsewhere.
    if (editing && !isChanged) throwAway()
    // What is on its way to the server is not lost.
    const isWorthAsking = isChanged && !isSaving && (editing || !isEmptyDraft(draft))
    if (!isWorthAsking) return close()
    const goOn = { text: t('createPost.leave.goOn'), style: 'cancel' } as const
    const discard = {
      text: t('createPost.leave.discard'),
      style: 'destructive',
      onPress() {
        throwAway()
        close()
      },
    } as const
    if (editing) {
      const [title, message] = [t('createPost.leave.editTitle'), t('createPost.leave.editMessage')]
      return void showAlert(title, message, [goOn, discard])
    }
    const keep = { text: t('createPost.leave.keep'), onPress: close }
    const message = t(isSafe(draft) ? 'createPost.leave.message' : 'createPost.leave.photosMessage')
    void showAlert(t('createPost.leave.title'), message, [
      // A phone sets the first of three apart from the others.
      discard,
      goOn,
      keep,
    ])
  }
  return leave
}
