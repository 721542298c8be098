import type { ReactNode } from 'react'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { isFinalRefusal } from '@/Core/Network'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Card } from '@/Presentation/Components/Cards/Card'
import { useSubmit } from '@/Presentation/Components/Form/useSubmit'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { loadPost } from '@/Presentation/Post/Engagement/loadPost'
import { requireSignIn } from '@/Presentation/Relations/guardedActions'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { respondToRequest } from '@/Services/Donations/donationAnswers'

interface RespondFormProps {
  postId: string
  /** The label of the submit button. */
  label: string
  disabled?: boolean
  success: { title: string; message: string }
  children: ReactNode
}

/** Sends an answer to a request or offer, always as the person, never as a page. */
export function RespondForm({ postId, label, disabled, success, children }: RespondFormProps) {
  const { t } = useTranslation()
  const { isPage } = useActor()
  const [isSent, setSent] = useState(false)
  const submit = useSubmit({
    send: () =>
      respondToRequest(postId).catch((error: unknown) => {
        // The request may be over: reload its post, so that its card no longer offers to answer.
        if (isFinalRefusal(error)) void loadPost(postId).catch(() => {})
        throw error
      }),
    onSuccess: () => setSent(true),
    failureTitle: t('createPost.errors.postFailedTitle'),
    unknownOutcomeDialog: [t('shared.unclear'), t('shared.tryAgainSafely')],
  })
  if (isSent) return <SuccessCard {...success} />
  return (
    <>
      {children}
      <CommonButton
        label={label}
        loading={submit.busy}
        disabled={disabled}
        onPress={() => requireSignIn() && submit.press()}
      />
      {isPage && (
        <CommonTypography variant="small" color="secondaryContent" textStyle={styles.centred}>
          {t('people.asYourself')}
        </CommonTypography>
      )}
    </>
  )
}

function SuccessCard({ title, message }: RespondFormProps['success']) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  return (
    <Card>
      <View aria-live="polite" style={styles.sent}>
        <Icon name="checkmark-circle" size={64} color={palette.success} />
        <CommonTypography role="heading" variant="subHeading3" fontFamily="Bold">
          {title}
        </CommonTypography>
        <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.centred}>
          {message}
        </CommonTypography>
      </View>
      <CommonButton
        label={t('createPost.specialPost.goToInbox')}
        leftIcon={<Icon name="chatbubble-ellipses" size={20} color={palette.on_primary} />}
        onPress={() =>
          navigation.navigate('MessageStack', {
            screen: 'MessageScreen',
            params: { actsAs: 'oneself' },
          })
        }
      />
    </Card>
  )
}

const styles = StyleSheet.create({
  sent: { alignItems: 'center', gap: 10, paddingVertical: 12 },
  centred: { textAlign: 'center' },
})
