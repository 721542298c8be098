import { type ReactNode, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { GradientView } from '@/Platform/look/GradientView'
import { FormScroll } from '@/Platform/touch/keyboard'
import { usePersistedForm } from '@/Presentation/Components/Form/usePersistedForm'
import { type CoverProps, useCoverBehindBar } from '@/Presentation/Components/Frame/behindBar'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
import { useTranslation } from '@/Presentation/Translations/translator'
import { ContestForm, emptyContest } from './ContestForm'
import { BackOnCover, NIGHT, Pill } from './contestParts'
import { LockedCard } from './LockedCard'
import { contestDrafts } from './submitContest'
import { type ContestHosts, useContestHosts } from './useContestHosts'

/** The form for a new contest. Only verified people and pages can host one. */
export function CreateContestScreen() {
  const { t } = useTranslation()
  const hosts = useContestHosts()
  const [empty] = useState(emptyContest)
  const kept = usePersistedForm({ store: contestDrafts, place: 'form', empty, files: ['cover'] })
  const [isSending, setSending] = useState(false)
  // Keep the draft while it is being sent: the request may still fail.
  const mayDrop = hosts.mayHost && !isSending
  const leave = useConfirmClose(
    mayDrop &&
      kept.isBegun && {
        title: t('contest.form.leaveTitle'),
        message: t('contest.form.leaveMessage'),
        yes: t('contest.form.discard'),
      },
    () => {
      if (mayDrop) kept.forget()
    },
  )
  return (
    <ScreenFrame name="CreateContestScreen" ground="cards" onBack={leave}>
      <BelowHead hosts={hosts} onBack={leave}>
        {hosts.mayHost ? (
          <ContestForm hosts={hosts} kept={kept} onSending={setSending} />
        ) : (
          <LockedCard hosts={hosts} />
        )}
      </BelowHead>
    </ScreenFrame>
  )
}

interface HeadProps {
  hosts: ContestHosts
  onBack(): void
}

function BelowHead({ children, ...head }: HeadProps & { children: ReactNode }) {
  const { bottom } = useSafeAreaInsets()
  const { onScrolled, onCoverLayout } = useCoverBehindBar({ isDark: true })
  return (
    <FormScroll
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
      onScroll={({ nativeEvent }) => onScrolled(nativeEvent.contentOffset.y)}
    >
      <Head {...head} onCoverLayout={onCoverLayout} />
      <View style={styles.body}>{children}</View>
    </FormScroll>
  )
}

function Head({ hosts, onBack, onCoverLayout }: HeadProps & CoverProps) {
  const { t } = useTranslation()
  const { top } = useSafeAreaInsets()
  const { isPersonVerified, actingPage } = hosts
  return (
    <GradientView colors={NIGHT} style={[styles.head, { paddingTop: top + 8 }]}>
      <View onLayout={onCoverLayout}>
        <BackOnCover onPress={onBack} />
      </View>
      <CommonTypography
        role="heading"
        variant="subHeading2"
        fontFamily="Bold"
        textStyle={styles.white}
      >
        {t('contest.form.title')}
      </CommonTypography>
      <CommonTypography variant="semiRegular" textStyle={styles.white}>
        {t('contest.form.intro')}
      </CommonTypography>
      <View style={styles.pills}>
        <Pill
          icon={isPersonVerified ? 'checkmark-circle' : 'alert-circle'}
          colour={isPersonVerified ? '#86EFAC' : '#FCA5A5'}
          text={t(
            isPersonVerified ? 'contest.form.personVerified' : 'contest.form.personNotVerified',
          )}
        />
        <Pill
          icon={actingPage?.is_verified ? 'checkmark-circle' : 'layers'}
          colour={actingPage?.is_verified ? '#86EFAC' : '#93C5FD'}
          text={
            actingPage
              ? t(
                  actingPage.is_verified
                    ? 'contest.form.pageVerified'
                    : 'contest.form.pageNotVerified',
                  { page: actingPage.name },
                )
              : t('contest.form.noPage')
          }
        />
      </View>
    </GradientView>
  )
}

const styles = StyleSheet.create({
  head: { gap: 10, paddingHorizontal: 16, paddingBottom: 20 },
  white: { color: 'white' },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  body: { padding: 16 },
})
