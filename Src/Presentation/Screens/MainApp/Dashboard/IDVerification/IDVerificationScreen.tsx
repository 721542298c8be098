import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { showAlert } from '@/Platform/dialogs/alert'
import { FormScroll } from '@/Platform/touch/keyboard'
import { IdPhotoBox } from '@/Presentation/Badge/IdPhotoBox'
import { useIdPhotos } from '@/Presentation/Badge/useIdPhotos'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Card } from '@/Presentation/Components/Cards/Card'
import { Notice } from '@/Presentation/Components/Cards/Notice'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  notifyWalletChange,
  useRefetchOnWalletChange,
} from '@/Presentation/Wallet/useRefetchOnWalletChange'
import { rememberSavedFields } from '@/Services/Users/justSaved'
import { sendIdPhotos } from '@/Services/Users/verification'
import { type IdPhotosState, idPhotosState } from '@/Services/Wallet/badge'
import { loadBadge } from '@/Services/Wallet/badgeSubject'

/** Sends photos of the person's ID for review, without a payment, and shows the review's state. */
export function IDVerificationScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const badge = useRecord('badge me', { load: () => loadBadge() })
  useRefetchOnWalletChange(() => void badge.invalidate())
  return (
    <ScreenFrame name="IDVerificationScreen" background="cards" title={t('badge.documents.title')}>
      <Loaded record={badge} texts={{ failed: t('badge.notLoaded') }}>
        {(loadedBadge) => (
          <FormScroll contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}>
            <IdPhotosForm
              state={idPhotosState(loadedBadge)}
              onSent={() => {
                // Overrides a stale server record, with which the form would ask for photos again.
                rememberSavedFields({ verification_status: 'PENDING' })
                // Show the pending review even if the refresh fails.
                badge.change((prev) => ({ ...prev, status: 'PENDING' }))
                void notifyWalletChange()
              }}
            />
          </FormScroll>
        )}
      </Loaded>
    </ScreenFrame>
  )
}

function IdPhotosForm({ state, onSent }: { state: IdPhotosState; onSent(): void }) {
  const { t } = useTranslation()
  const { photos, pick, clearPhotos, keepPhotosDuring } = useIdPhotos()
  const submit = useSubmit({
    values: photos,
    validate: () => ({
      front: !photos.front && t('badge.papers.frontMissing'),
      back: !photos.back && t('badge.papers.backMissing'),
    }),
    async send() {
      await keepPhotosDuring(sendIdPhotos(photos))
      return true
    },
    async findResult() {
      const newState = idPhotosState(await loadBadge())
      return newState === 'PENDING' || newState === 'APPROVED' || undefined
    },
    onSuccess() {
      clearPhotos()
      onSent()
      void showAlert(t('badge.documents.sent'), t('badge.documents.sentMessage'))
    },
    failureTitle: t('badge.documents.failure'),
    unknownOutcomeDialog: [t('badge.documents.failure'), t('badge.documents.unclear')],
  })

  if (state === 'APPROVED') {
    return (
      <Notice tone="good" icon="checkmark-circle" title={t('badge.documents.approved')}>
        {t('badge.documents.approvedText')}
      </Notice>
    )
  }
  if (state === 'PENDING') {
    return (
      <Notice tone="brand" icon="hourglass-outline" title={t('badge.documents.pending')}>
        {t('badge.documents.pendingText')}
      </Notice>
    )
  }
  return (
    <Card>
      <Notice tone="brand" icon="information-circle-outline">
        {t('badge.documents.about')}
      </Notice>
      <View style={styles.sides}>
        <IdPhotoBox
          label={t('badge.documents.front')}
          placeholder={t('badge.documents.addFront')}
          photo={photos.front}
          {...submit.field('front')}
          disabled={submit.busy}
          onPress={() => void pick('front')}
        />
        <IdPhotoBox
          label={t('badge.documents.back')}
          placeholder={t('badge.documents.addBack')}
          photo={photos.back}
          {...submit.field('back')}
          disabled={submit.busy}
          onPress={() => void pick('back')}
        />
      </View>
      <CommonButton
        label={t(state === 'RESUBMIT' ? 'badge.documents.sendAgain' : 'badge.documents.send')}
        loading={submit.busy}
        onPress={submit.press}
      />
    </Card>
  )
}

const styles = StyleSheet.create({ page: { gap: 12, padding: 16 }, sides: { gap: 16 } })
