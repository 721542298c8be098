import { type ReactNode, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { GradientView } from '@/Platform/look/GradientView'
import { FormScroll } from '@/Platform/touch/keyboard'
import { usePersistedForm } from '@/Presentation/Components/Form/usePersistedForm'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import {
  type CoverProps,
  useStatusBarBackdrop,
} from '@/Presentation/Components/Frame/statusBarBackdrop'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useConfirmClose } from '@/Presentation/Hooks/useConfirmClose'
import { useTranslation } from '@/Presentation/Translations/translator'
import { ContestForm, emptyContest } from './ContestForm'
import { CoverBackButton, NIGHT_GRADIENT, Pill } from './contestParts'
import { LockedCard } from './LockedCard'
import { contestDrafts } from './submitContest'
import { type ContestHosts, useContestHosts } from './useContestHosts'

/** The form for a new contest. Only verified people and pages can host one. */
export function CreateContestScreen() {
  const { t } = useTranslation()
  const hosts = useContestHosts()
  const [empty] = useState(emptyContest)
  const draft = usePersistedForm({
    store: contestDrafts,
    storageKey: 'form',
    empty,
    files: ['cover'],
  })
  const [isSending, setSending] = useState(false)
  // Keep the draft while it is being sent: the request may still fail.
  const canDiscard = hosts.mayHost && !isSending
  const leave = useConfirmClose(
    canDiscard &&
      draft.isChanged && {
        title: t('contest.form.leaveTitle'),
        message: t('contest.form.leaveMessage'),
        button: t('contest.form.discard'),
      },
    () => {
      if (canDiscard) draft.forget()
    },
  )
  return (
    <ScreenFrame name="CreateContestScreen" background="cards" onBack={leave}>
      <ScrollWithHead hosts={hosts} onBack={leave}>
        {hosts.mayHost ? (
          <ContestForm hosts={hosts} draft={draft} onSending={setSending} />
        ) : (
          <LockedCard hosts={hosts} />
        )}
      </ScrollWithHead>
    </ScreenFrame>
  )
}

interface HeadProps {
  hosts: ContestHosts
  onBack(): void
}

function ScrollWithHead({ children, ...headProps }: HeadProps & { children: ReactNode }) {
  const { bottom } = useSafeAreaInsets()
  const { onScrolled, onCoverLayout } = useStatusBarBackdrop({ isDark: true })
  return (
    <FormScroll
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
      onScroll={({ nativeEvent }) => onScrolled(nativeEvent.contentOffset.y)}
    >
      <Head {...headProps} onCoverLayout={onCoverLayout} />
      <View style={styles.body}>{children}</View>
    </FormScroll>
  )
}

function Head({ hosts, onBack, onCoverLayout }: HeadProps & CoverProps) {
  const { t } = useTranslation()
  const { top } = useSafeAreaInsets()
  const { isPersonVerified, actingPage } = hosts
  return (
    <GradientView colors={NIGHT_GRADIENT} style={[styles.head, { paddingTop: top + 8 }]}>
      <View onLayout={onCoverLayout}>
        <CoverBackButton onPress={onBack} />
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
