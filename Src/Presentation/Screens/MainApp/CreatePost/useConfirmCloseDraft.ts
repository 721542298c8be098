import { useState } from 'react'
import { useClose } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isEmptyDraft, type PostDraft } from '@/Services/Posts/drafts/draft'
import { isSafe } from '@/Services/Posts/drafts/draftCopies'
import { readWholeDraft, useFreshStart } from '@/Services/Posts/drafts/drafts'
import type { Composer } from './useComposer'

/** A draft as text, to see if the person has changed it. Omits what the app adds by itself. */
const writtenIn = ({ photos, lostPhotos: _, ...draft }: PostDraft) =>
  JSON.stringify({ ...draft, photos: photos.map(({ small: _small, ...photo }) => photo) })

/** Returns a function that closes the composer, and asks first if the draft has been changed. */
export function useConfirmCloseDraft(composer: Composer, isSaving: boolean): () => void {
  const { name, draft, editing, original, throwAway } = composer
  const close = useClose()
  const { t } = useTranslation()
  const [opened] = useState(() => writtenIn(original ?? (name ? readWholeDraft(name) : draft)))
  useFreshStart(name)

  const leave = () => {
    const isChanged = writtenIn(draft) !== opened
    // Delete an unchanged draft: it would hide later changes that are made to the post elsewhere.
    if (editing && !isChanged) throwAway()
    // Do not ask while the post is being saved: nothing would be lost.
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
      // Android sets the first of three buttons apart from the others: this must be "discard".
      discard,
      goOn,
      keep,
    ])
  }
  return leave
}
