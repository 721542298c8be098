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

/** Any other status is one of waiting. */
const MEANING: Record<string, 'refreshApproved' | 'denied' | 'expired'> = {
  APPROVED: 'refreshApproved',
  DENIED: 'denied',
  EXPIRED: 'expired',
}

/** A sign-in that waits for another device, and goes on by itself once that device says yes. */
export function useHeldSignIn({
  pendingApproval,
  retryRequest,
  profileSetupParams,
}: RouteParams['DeviceApprovalWaitScreen']) {
  const { t } = useTranslation('authOnboardingStack')
  // Sent again too early, the sign-in is answered with another challenge, which then counts.
  const [challenge, setChallenge] = useState(pendingApproval)
  const [status, setStatus] = useState<LoginApprovalStatus>(challenge.approvalStatus ?? 'PENDING')
  const [message, setMessage] = useState(
    sanitizeApiErrorMessage(challenge.message, t('deviceApprovalWaitScreen.approveMessage')),
  )
  const [refreshing, setRefreshing] = useState(false)
  const [replaying, setReplaying] = useState(false)
  const inFlight = useRef(false)

  const show = (newStatus?: LoginApprovalStatus, said?: string) => {
    const next = newStatus || 'PENDING'
    setStatus(next)
    const meaning = t(`deviceApprovalWaitScreen.${MEANING[next] ?? 'refreshPending'}`)
    setMessage(sanitizeApiErrorMessage(said, meaning))
  }
  const onStatus = useEffectEvent(show)
  const onConnected = useEffectEvent(async () => {
    const result = await fetchDeviceApprovalStatus(challenge.requestToken).catch(() => null)
    if (result?.status && result.status !== status) show(result.status, result.message)
  })
  const refresh = async () => {
    if (refreshing) return
    setRefreshing(true)
    try {
      const result = await fetchDeviceApprovalStatus(challenge.requestToken)
      show(result.status, result.message)
    } catch (failure) {
      const fallback = t('deviceApprovalWaitScreen.refreshError')
      setMessage(extractApiErrorMessage(failure, fallback))
    }
    setRefreshing(false)
  }

  const replay = async () => {
    if (inFlight.current) return
    inFlight.current = true
    setReplaying(true)
    try {
      const answer = await sendSignIn(retryRequest)
      if (answer.kind === 'challenge') {
        setChallenge(answer.challenge)
        setStatus(answer.challenge.approvalStatus ?? 'PENDING')
        const processing = t('deviceApprovalWaitScreen.processingMessage')
        setMessage(sanitizeApiErrorMessage(answer.challenge.message, processing))
      } else {
        const done =
          answer.kind === 'session' &&
          (await completeAuthSession(answer.reply, 'approval', profileSetupParams))
        if (!done) throw new Error(t('deviceApprovalWaitScreen.finishError'))
      }
    } catch (failure) {
      const fallback = t('deviceApprovalWaitScreen.finishError')
      const text = extractApiErrorMessage(failure, fallback)
      setMessage(text)
      // Whoever has come in another way meanwhile has nothing to do with it.
      const isSomebodyIn = Store.getState().user.isProfileComplete
      if (!isSomebodyIn) void showAlert(t('deviceApprovalWaitScreen.alertApprovedTitle'), text)
    }
    inFlight.current = false
    setReplaying(false)
  }
  const onApproved = useEffectEvent(replay)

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

  return { challenge, status, message, busy: refreshing || replaying, refresh, replay }
}
