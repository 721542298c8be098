import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { RouteParams } from '@/Core/Navigation/routes'
import { extractApiErrorMessage, sanitizeApiErrorMessage } from '@/Core/Network'
import { Store } from '@/Core/Store/store'
import type { LoginApprovalStatus } from '@/Core/types'
import { showAlert } from '@/Platform/dialogs/alert'
import { useTranslation } from '@/Presentation/Translations/translator'
import { completeAuthSession } from '@/Services/Auth/completeAuthSession'
import { fetchDeviceApprovalStatus } from '@/Services/Auth/devices'
import { sendSignIn } from '@/Services/Auth/signIn'
import { watchApproval } from '@/Services/Auth/watchApproval'

/** Default messages, if the server sends none. Any other status gets the "pending" message. */
const DEFAULT_MESSAGES: Record<string, 'refreshApproved' | 'denied' | 'expired'> = {
  APPROVED: 'refreshApproved',
  DENIED: 'denied',
  EXPIRED: 'expired',
}

/** A sign-in that has to be approved on another device. It continues by itself once approved. */
export function useSignInApproval({
  pendingApproval,
  retryRequest,
  profileSetupParams,
}: RouteParams['DeviceApprovalWaitScreen']) {
  const { t } = useTranslation('authOnboardingStack')
  // Retrying the sign-in may return a new challenge, which replaces this one.
  const [challenge, setChallenge] = useState(pendingApproval)
  const [status, setStatus] = useState<LoginApprovalStatus>(challenge.approvalStatus ?? 'PENDING')
  const [message, setMessage] = useState(
    sanitizeApiErrorMessage(challenge.message, t('deviceApprovalWaitScreen.approveMessage')),
  )
  const [refreshing, setRefreshing] = useState(false)
  const [isRetrying, setRetrying] = useState(false)
  const isRetryInFlight = useRef(false)

  const showStatus = (newStatus?: LoginApprovalStatus, serverMessage?: string) => {
    const next = newStatus || 'PENDING'
    setStatus(next)
    const fallback = t(`deviceApprovalWaitScreen.${DEFAULT_MESSAGES[next] ?? 'refreshPending'}`)
    setMessage(sanitizeApiErrorMessage(serverMessage, fallback))
  }
  const onStatus = useEffectEvent(showStatus)
  const onConnected = useEffectEvent(async () => {
    const result = await fetchDeviceApprovalStatus(challenge.requestToken).catch(() => null)
    if (result?.status && result.status !== status) showStatus(result.status, result.message)
  })
  const refresh = async () => {
    if (refreshing) return
    setRefreshing(true)
    try {
      const result = await fetchDeviceApprovalStatus(challenge.requestToken)
      showStatus(result.status, result.message)
    } catch (failure) {
      const fallback = t('deviceApprovalWaitScreen.refreshError')
      setMessage(extractApiErrorMessage(failure, fallback))
    }
    setRefreshing(false)
  }

  const retrySignIn = async () => {
    if (isRetryInFlight.current) return
    isRetryInFlight.current = true
    setRetrying(true)
    try {
      const result = await sendSignIn(retryRequest)
      if (result.kind === 'challenge') {
        setChallenge(result.challenge)
        setStatus(result.challenge.approvalStatus ?? 'PENDING')
        const processingText = t('deviceApprovalWaitScreen.processingMessage')
        setMessage(sanitizeApiErrorMessage(result.challenge.message, processingText))
      } else {
        const isComplete =
          result.kind === 'session' &&
          (await completeAuthSession(result.response, 'approval', profileSetupParams))
        if (!isComplete) throw new Error(t('deviceApprovalWaitScreen.finishError'))
      }
    } catch (failure) {
      const fallback = t('deviceApprovalWaitScreen.finishError')
      const text = extractApiErrorMessage(failure, fallback)
      setMessage(text)
      // No alert if the person has entered the app another way meanwhile, such as by code.
      const hasEnteredApp = Store.getState().user.isProfileComplete
      if (!hasEnteredApp) void showAlert(t('deviceApprovalWaitScreen.alertApprovedTitle'), text)
    }
    isRetryInFlight.current = false
    setRetrying(false)
  }
  const onApproved = useEffectEvent(retrySignIn)

  useEffect(() => {
    if (status === 'APPROVED') void onApproved()
  }, [status])

  useEffect(
    () =>
      watchApproval(challenge.requestToken, {
        onStatus: (next) => onStatus(next),
        onConnected: () => void onConnected(),
      }),
    [challenge.requestToken],
  )

  return { challenge, status, message, busy: refreshing || isRetrying, refresh, retrySignIn }
}
