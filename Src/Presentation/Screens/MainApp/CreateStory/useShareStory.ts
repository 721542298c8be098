import { useRef } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { currentToken } from '@/Core/Session/token'
import { showAlert } from '@/Platform/dialogs/alert'
import { useTranslation } from '@/Presentation/Translations/translator'
import { openScreenForUpload } from '@/Presentation/Uploads/uploadPlace'
import type { CreateStoryInput } from '@/Services/Stories/publishStory'
import { startUploadTask } from '@/Services/Uploads/postUploadService'
import type { UploadMediaItem } from '@/Services/Uploads/uploadTask.types'

/** Uploads a story in the background and opens the feed, where a tile shows the upload. */
export function useShareStory(onShared?: () => void) {
  const { t } = useTranslation()
  const { pageId } = useActor()
  const hasShared = useRef(false)
  return (story: Omit<CreateStoryInput, 'pageId'>, media: UploadMediaItem[] = []): void => {
    if (hasShared.current) return
    if (!currentToken()) return void showAlert(t('stories.signInTitle'), t('stories.signIn'))
    hasShared.current = true
    const caption = story.text?.trim() ?? ''
    // A Flick shows the person, so it is posted as them, even while they act as a page.
    const mayPostAsPage = story.type !== 'FLICK_THE_MOMENT'
    const input: CreateStoryInput = { ...story, pageId: mayPostAsPage ? pageId : undefined }
    startUploadTask({ kind: 'story', caption, input, media })
    onShared?.()
    openScreenForUpload('feed')
  }
}
