import { type ReactNode, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation, useRouteParams, useWhenFocused } from '@/Core/Navigation/routes'
import { API_ENDPOINTS, serverUrl } from '@/Core/Network'
import { FormScroll } from '@/Platform/touch/keyboard'
import { useScrollIntoView } from '@/Platform/touch/scrollToChild'
import { useIdPhotos } from '@/Presentation/Badge/useIdPhotos'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import type { Tone } from '@/Presentation/Components/Cards/Badge'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Notice } from '@/Presentation/Components/Cards/Notice'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { translateServerText } from '@/Presentation/Translations/serverSentences'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  type BadgeState,
  badgeState,
  canPayBadge,
  isRefused,
  needsNewIdPhotos,
} from '@/Services/Wallet/badge'
import type { BadgeSubject } from '@/Services/Wallet/badgeSubject'
import { BadgeHero, BadgePreview, useExpiryDate } from './BadgeHero'
import { PaymentCard } from './PaymentCard'
import { useBadge } from './useBadge'

/** The verified badge of the person, or of the page that they act as. */
export function VerifyAccountScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const { bottom } = useSafeAreaInsets()
  const navigation = useAppNavigation()
  const badgeView = useBadge()
  // Kept here, not in `PaymentCard`, which may unmount once a checkout has begun.
  const idPhotos = useIdPhotos()
  const [checkoutUrl, setCheckoutUrl] = useState<string>()
  const runWhenFocused = useWhenFocused()
  const openCheckout = (url: string) => {
    setCheckoutUrl(url)
    runWhenFocused(() =>
      navigation.navigate('WebViewScreen', {
        url,
        title: t('badge.pay.checkoutTitle'),
        matchUrlPrefix: serverUrl(API_ENDPOINTS.users.verificationCheckoutReturn),
      }),
    )
  }
  const { badge, prices, offer, maySeeMoney, reload } = badgeView
  const failed = t('badge.notLoaded')
  // If reloading the prices fails, show the old ones without an error message: the badge is
  // reloaded at the same time, and usually shows an error already.
  const shownPrices = { ...prices, value: offer, problem: offer ? undefined : prices.problem }
  return (
    <ScreenFrame name="VerifyAccountScreen" background="cards" title={t('badge.title')}>
      <Loaded record={badge} onRetry={reload} texts={{ failed }}>
        {(subject) => {
          const state = badgeState(subject)
          const isNoteInHero = needsNewIdPhotos(state) && offer?.buyEnabled !== false
          return (
            <FormScroll
              refreshing={badge.isRefreshing}
              onRefresh={reload}
              contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}
            >
              <ScrollAfterPayment>
                <PaymentResult state={state} />
                <BadgeHero {...badgeView} subject={subject} state={state} />
              </ScrollAfterPayment>
              {isRefused(subject.status) && !isNoteInHero && subject.notes && (
                <Notice tone="bad" icon="alert-circle-outline">
                  {subject.notes}
                </Notice>
              )}
              <BadgePreview subject={subject} />
              {!canPayBadge(state) ? (
                <CurrentBadge
                  subject={subject}
                  state={state}
                  onContinue={
                    checkoutUrl === undefined ? undefined : () => openCheckout(checkoutUrl)
                  }
                />
              ) : !maySeeMoney ? (
                <LoadNotice
                  icon="lock-closed-outline"
                  title={t('badge.noRight')}
                  message={t('badge.noRightMessage')}
                />
              ) : (
                <Loaded record={shownPrices} onRetry={reload} texts={{ failed }}>
                  {(loadedOffer) => (
                    <PaymentCard
                      {...badgeView}
                      subject={subject}
                      state={state}
                      offer={loadedOffer}
                      idPhotos={idPhotos}
                      onCheckout={openCheckout}
                    />
                  )}
                </Loaded>
              )}
            </FormScroll>
          )
        }}
      </Loaded>
    </ScreenFrame>
  )
}

/** Scrolls into view when the person returns from a payment page. */
function ScrollAfterPayment({ children }: { children: ReactNode }) {
  const params = useRouteParams<'VerifyAccountScreen'>()
  return (
    <View ref={useScrollIntoView(params?.paymentCompletedAt)} style={styles.first}>
      {children}
    </View>
  )
}

interface CurrentBadgeProps {
  subject: BadgeSubject
  state: BadgeState
  /** Reopens the payment page that the person left. */
  onContinue?(): void
}

/** Shown instead of plans and payment while no new payment can be started. */
function CurrentBadge({ subject, state, onContinue }: CurrentBadgeProps) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const expiryDate = useExpiryDate(subject)
  const text =
    state === 'pageActive' || state === 'awaiting' || state === 'papersAgain' || state === 'paying'
      ? t(`badge.current.${state}`)
      : expiryDate && state === 'active'
        ? t('badge.current.until', { date: expiryDate })
        : t('badge.current.active')
  return (
    <Card title={t('badge.current.title')}>
      <SecondaryText>{text}</SecondaryText>
      {state === 'paying' && onContinue && (
        <CommonButton label={t('badge.current.continue')} onPress={onContinue} />
      )}
      {state === 'papersAgain' && (
        <CommonButton
          label={t('badge.current.sendPapers')}
          onPress={() => navigation.navigate('IDVerificationScreen')}
        />
      )}
    </Card>
  )
}

const RESULT_STYLES = {
  success: ['checkmark-circle', 'good'],
  pending: ['time-outline', 'warning'],
  cancelled: ['close-circle-outline', 'quiet'],
  failed: ['alert-circle-outline', 'bad'],
} satisfies Record<string, [IconName, Tone]>

/** The states after the staff has reviewed a paid badge: it has certainly been paid. */
const REVIEWED_STATES: readonly BadgeState[] = ['lifetime', 'active', 'pageActive', 'papersAgain']

/**
 * The result of the payment from which the person has just returned. All but "success" disappear
 * once the staff has reviewed the badge.
 */
function PaymentResult({ state }: { state: BadgeState }) {
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const params = useRouteParams<'VerifyAccountScreen'>()
  const { paymentResult = '', paymentMessage, paymentRef: reference } = params ?? {}
  const isAwaitingReview = state === 'awaiting' || state === 'pageAwaiting'
  const [wasAwaitingReview, setWasAwaitingReview] = useState(isAwaitingReview)
  if (isAwaitingReview && !wasAwaitingReview) setWasAwaitingReview(true)
  const isOutdated =
    (paymentResult === 'pending' && wasAwaitingReview && !isAwaitingReview) ||
    (paymentResult !== 'success' && REVIEWED_STATES.includes(state))
  if (!paymentResult || isOutdated) return null
  const result =
    paymentResult in RESULT_STYLES ? (paymentResult as keyof typeof RESULT_STYLES) : 'failed'
  const [icon, tone] = RESULT_STYLES[result]
  const close = () =>
    navigation.setParams({
      paymentResult: undefined,
      paymentMessage: undefined,
      paymentRef: undefined,
    })
  return (
    <Notice
      tone={tone}
      icon={icon}
      title={t(`badge.results.${result}`)}
      end={<RoundButton icon="close" label={t('shared.close')} size={32} onPress={close} />}
    >
      {[
        translateServerText(paymentMessage ?? '', language) || t('badge.results.message'),
        reference && t('badge.results.reference', { reference }),
      ]
        .filter(Boolean)
        .join('\n')}
    </Notice>
  )
}

const styles = StyleSheet.create({ page: { gap: 12, padding: 16 }, first: { gap: 12 } })
