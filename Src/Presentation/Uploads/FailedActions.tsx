import { StyleSheet, View } from 'react-native'
import { extractApiErrorMessage } from '@/Core/Network'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useTranslation } from '@/Presentation/Translations/translator'
import { failedPosts } from '@/Services/Posts/sending/failedPosts'
import { failedStories } from '@/Services/Stories/failedStories'
import {
  dismissTask,
  isRefusedByContest,
  postOutsideContest,
  retryTask,
} from '@/Services/Uploads/postUploadService'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'
import { canEditUpload, editUpload } from './editUpload'

/** Buttons to retry, edit or discard a failed upload. */
export function FailedActions({ task }: { task: UploadTask }) {
  const { t } = useTranslation()
  const [isOpening, open] = useBusy()
  const discard = async () => {
    const { askToConfirm, showAlert } = dialogsUntilSignOut()
    const hasVideo = task.media.some(({ kind }) => kind === 'video')
    const message = t(hasVideo ? 'uploads.discardVideoMessage' : 'uploads.discardMessage')
    const isConfirmed = await askToConfirm(
      t('uploads.discardTitle'),
      message,
      t('uploads.discard'),
      true,
    )
    if (!isConfirmed) return
    try {
      // A failed upload can leave a post or story without its media on the server.
      await failedPosts.deleteFromServer(task)
      await failedStories.deleteFromServer(task)
      dismissTask(task.id)
    } catch (error) {
      const title = task.kind === 'story' ? t('stories.notRemoved') : t('postCard.notDeleted')
      void showAlert(title, extractApiErrorMessage(error))
    }
  }
  const edit = async () => {
    const { showAlert } = dialogsUntilSignOut()
    await editUpload(task).catch((error) => void showAlert(extractApiErrorMessage(error)))
  }
  return (
    <View style={styles.buttons}>
      <SmallButton
        isMain
        label={t('uploads.retry')}
        onPress={() => void retryTask(task.id)}
        style={styles.button}
      />
      {isRefusedByContest(task) && (
        <SmallButton
          label={t('uploads.withoutContest')}
          onPress={() => void postOutsideContest(task.id)}
          style={styles.button}
        />
      )}
      {canEditUpload(task) && (
        <SmallButton
          label={t('uploads.edit')}
          isBusy={isOpening}
          onPress={() => void open(edit)}
          style={styles.button}
        />
      )}
      <SmallButton label={t('uploads.dismiss')} onPress={discard} style={styles.button} />
    </View>
  )
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  // Not `flex: 1`: a button must not be narrower than its label, which can be long in Bengali.
  button: { flexGrow: 1 },
})
