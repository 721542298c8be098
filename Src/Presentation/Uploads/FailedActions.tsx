import { Pressable, StyleSheet, View } from 'react-native'
import { extractApiErrorMessage } from '@/Core/Network'
import { askToConfirm, showAlert } from '@/Platform/dialogs/alert'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { removeUnfitPost } from '@/Services/Posts/unfitPost'
import { dismissTask, retryTask } from '@/Services/Uploads/postUploadService'
import type { UploadTask } from '@/Services/Uploads/uploadTask.types'
import { canWriteOn, writeOn } from './writeOn'

/** What a person can do about an upload that failed. */
export function FailedActions({ task }: { task: UploadTask }) {
  const { t } = useTranslation()
  const discard = async () => {
    const [title, message] = [t('uploads.discardTitle'), t('uploads.discardMessage')]
    if (!(await askToConfirm(title, message, t('uploads.discard'), true))) return
    try {
      await removeUnfitPost(task)
      dismissTask(task.id)
    } catch (error) {
      void showAlert(t('postCard.notDeleted'), extractApiErrorMessage(error))
    }
  }
  return (
    <View style={styles.buttons}>
      <Action isMain label={t('uploads.retry')} onPress={() => void retryTask(task.id)} />
      {canWriteOn(task) && <Action label={t('uploads.edit')} onPress={() => void writeOn(task)} />}
      <Action label={t('uploads.dismiss')} onPress={discard} />
    </View>
  )
}

interface ActionProps {
  label: string
  isMain?: boolean
  onPress(): void
}

function Action({ label, isMain = false, onPress }: ActionProps) {
  const palette = useDravikTheme()
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: isMain ? palette.primary : `${palette.primary}1F` },
        pressed && styles.pressed,
      ]}
    >
      <CommonTypography
        variant="semiRegular"
        fontFamily="Medium"
        numberOfLines={1}
        color={isMain ? 'on_primary' : 'primary'}
      >
        {label}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 8 },
  button: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 44,
    paddingHorizontal: 8,
    borderRadius: 22,
  },
  pressed: { opacity: 0.7 },
})
