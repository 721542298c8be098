import { useState } from 'react'
import { askToConfirm, showAlert } from '@/Platform/dialogs/alert'
import { showToast } from '@/Platform/dialogs/toast'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { BasicModal } from '@/Presentation/Components/Frame/BasicModal'
import { IconDialog } from '@/Presentation/Components/Frame/IconDialog'
import { FullScreenImageViewer } from '@/Presentation/Components/Pictures/FullScreenImageViewer'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

const picture =
  'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="900" height="600"><rect width="900" height="600" fill="%23113E58"/><circle cx="450" cy="300" r="200" fill="%23FF4E8C"/></svg>'

export function DialogsEntry() {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const [open, setOpen] = useState<'picture' | 'modal' | 'icon' | null>(null)
  const close = () => setOpen(null)
  return (
    <>
      <CommonButton label="Picture" onPress={() => setOpen('picture')} />
      <CommonButton label="Basic modal" onPress={() => setOpen('modal')} />
      <CommonButton label="With a picture of its own" onPress={() => setOpen('icon')} />
      <CommonButton
        label="Alert"
        onPress={() =>
          showAlert(
            t('settingsScreen.alerts.invalidUsernameTitle'),
            t('settingsScreen.alerts.invalidUsernameMessage'),
          )
        }
      />
      <CommonButton
        label="Question"
        onPress={() =>
          askToConfirm(
            t('settingsScreen.alerts.logoutTitle'),
            t('settingsScreen.alerts.logoutMessage'),
            t('settingsScreen.session.logout'),
            true,
          )
        }
      />
      <CommonButton
        label="Toast"
        onPress={() =>
          showToast({
            preset: 'done',
            title: t('createPost.toasts.captionCopiedTitle'),
            message: t('createPost.toasts.captionCopiedMessage'),
          })
        }
      />
      <FullScreenImageViewer
        visible={open === 'picture'}
        imageUrl={picture}
        caption={t('createPost.placeholders.photoSingle')}
        onClose={close}
      />
      <IconDialog
        visible={open === 'icon'}
        icon="checkmark-circle"
        colour="#22C55E"
        title={t('support.submitted.title')}
        message={t('support.submitted.message')}
        closeLabel={t('support.submitted.close')}
        onClose={close}
      />
      <BasicModal isVisible={open === 'modal'} onSwipeComplete={close}>
        <CommonTypography style={{ padding: 24, backgroundColor: palette.base_200 }}>
          Swipe down to close
        </CommonTypography>
      </BasicModal>
    </>
  )
}
