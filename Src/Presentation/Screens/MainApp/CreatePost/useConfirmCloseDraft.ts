import { useState } from 'react'
import { useClose } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isEmptyDraft, type PostDraft } from '@/Services/Posts/drafts/draft'
import { hasAllPhotoCopies } from '@/Services/Posts/drafts/draftCopies'
import { readWholeDraft, useDeleteEmptyDraft } from '@/Services/Posts/drafts/drafts'
import type { Composer } from './useComposer'

/** A draft as text, to see if the person has changed it. Omits what the app adds by itself. */
const contentOf = ({ photos, lostPhotos: _, ...draft }: PostDraft) =>
  JSON.stringify({ ...draft, photos: photos.map(({ small: _small, ...photo }) => photo) })

/** Returns a function that closes the composer, and asks first if the draft has been changed. */
export function useConfirmCloseDraft(composer: Composer, isSaving: boolean): () => void {
  const { name: draftName, draft, editedPost, originalDraft, discardDraft } = composer
  const close = useClose()
  const { t } = useTranslation()
  const [initialContent] = useState(() =>
    contentOf(originalDraft ?? (draftName ? readWholeDraft(draftName) : draft)),
  )
  useDeleteEmptyDraft(draftName)

  const leave = () => {
    const isChanged = contentOf(draft) !== initialContent
    // Delete an unchanged draft: it would hide later changes that are made to the post elsewhere.
    if (editedPost && !isChanged) discardDraft()
    // Do not ask while the post is being saved: nothing would be lost.
    const needsConfirmation = isChanged && !isSaving && (editedPost || !isEmptyDraft(draft))
    if (!needsConfirmation) return close()
    const continueButton = { text: t('createPost.leave.goOn'), style: 'cancel' } as const
    const discardButton = {
      text: t('createPost.leave.discard'),
      style: 'destructive',
      onPress() {
        discardDraft()
        close()
      },
    } as const
    if (editedPost) {
      const [title, message] = [t('createPost.leave.editTitle'), t('createPost.leave.editMessage')]
      return void showAlert(title, message, [continueButton, discardButton])
    }
    const keepButton = { text: t('createPost.leave.keep'), onPress: close }
    // Android may delete a photo that the app has not copied yet.
    const message = t(
      hasAllPhotoCopies(draft) ? 'createPost.leave.message' : 'createPost.leave.photosMessage',
    )
    void showAlert(t('createPost.leave.title'), message, [
      // Android sets the first of three buttons apart from the others: this must be "discard".
      discardButton,
      continueButton,
      keepButton,
    ])
  }
  return leave
}
