import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffectEvent, useRef, useState } from 'react'
import { extractApiErrorMessage, isSessionOver } from '@/Core/Network'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { logOut } from '@/Core/Session/logOut'
import { useAppDispatch } from '@/Core/Store/store'
import { showToast } from '@/Platform/dialogs/toast'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { logOutWarningKey } from '@/Presentation/Profile/askToLogOut'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  type AuthorizedDevice,
  approveDeviceApproval,
  denyDeviceApproval,
  fetchAuthorizedDevices,
  fetchPendingDeviceApprovals,
  revokeAuthorizedDevice,
} from '@/Services/Auth/devices'
import { dedupeInFlight } from '@/Services/dedupeInFlight'

/** Revokes this phone, which ends its session. A "session over" error also means success. */
const revokeThisPhone = dedupeInFlight((deviceId: string) =>
  revokeAuthorizedDevice(deviceId).catch((failure) => {
    if (!isSessionOver(failure)) throw failure
  }),
)

/**
 * The pending logins and trusted devices of this account, and the actions on them. Reloads on every
 * visit, and when the person is sent here for another login.
 */
export function useDeviceSecurity(focusRequestToken?: string) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const dialogs = dialogsUntilSignOut()
  /** Logins whose approval or denial is in flight or done: the list may still contain them. */
  const [decidedTokens, setDecidedTokens] = useState<readonly string[]>([])
  const [removingId, setRemovingId] = useState<string | null>(null)
  const hasLoaded = useRef(false)
  const lists = useRecord('devices', {
    async load(signal) {
      try {
        const [pending, devices] = await Promise.all([
          fetchPendingDeviceApprovals(),
          fetchAuthorizedDevices(),
        ])
        hasLoaded.current = true
        return { pending, devices }
      } catch (failure) {
        // If nothing has been loaded yet, the screen itself shows the error.
        if (signal.aborted || !hasLoaded.current) throw failure
        const fallback = t('devices.alerts.loadFailed')
        void dialogs.showAlert(t('devices.alerts.title'), extractApiErrorMessage(failure, fallback))
        throw failure
      }
    },
  })
  const { value, refresh, change } = lists
  const isFirstVisit = useRef(true)
  const onFocus = useEffectEvent(() => {
    if (!isFirstVisit.current) refresh()
    isFirstVisit.current = false
  })
  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: reload for another login
    useCallback(() => onFocus(), [focusRequestToken]),
  )

  const decide = async (approves: boolean, requestToken: string) => {
    if (decidedTokens.includes(requestToken)) return
    setDecidedTokens((tokens) => [...tokens, requestToken])
    try {
      const send = approves ? approveDeviceApproval : denyDeviceApproval
      await send(requestToken)
      refresh()
    } catch (failure) {
      const title = t(`devices.alerts.${approves ? 'approveFailedTitle' : 'denyFailedTitle'}`)
      void dialogs.showAlert(title, extractApiErrorMessage(failure, t('devices.alerts.tryAgain')))
      setDecidedTokens((tokens) => tokens.filter((token) => token !== requestToken))
    }
  }

  /** Uses `showToast` after logging out: `dialogs` show nothing once their session has ended. */
  const remove = async ({ deviceId, isCurrent }: AuthorizedDevice) => {
    if (removingId) return
    const action = isCurrent ? 'logOut' : 'remove'
    const message = t(`devices.alerts.${action}`)
    const warningKey = isCurrent && logOutWarningKey()
    const isConfirmed = await dialogs.askToConfirm(
      t(`devices.${action}`),
      warningKey ? `${message}\n\n${t(`settingsScreen.alerts.${warningKey}`)}` : message,
      t(isCurrent ? 'devices.logOut' : 'devices.alerts.confirmRemove'),
      true,
    )
    if (!isConfirmed) return
    setRemovingId(deviceId)
    try {
      if (isCurrent) {
        await dispatch(logOut({ endServerSession: () => revokeThisPhone(deviceId) }))
        showToast({
          title: t('devices.toasts.loggedOutTitle'),
          message: t('devices.toasts.loggedOut'),
          preset: 'done',
        })
      } else {
        await revokeAuthorizedDevice(deviceId)
        change(({ pending, devices }) => ({
          pending,
          devices: devices.filter((device) => device.deviceId !== deviceId),
        }))
        dialogs.showToast({
          title: t('devices.toasts.removedTitle'),
          message: t('devices.toasts.removed'),
          preset: 'done',
        })
      }
    } catch (failure) {
      const title = t(`devices.toasts.${isCurrent ? 'logOutFailed' : 'removeFailed'}`)
      const message = extractApiErrorMessage(failure, t('devices.alerts.tryAgain'))
      dialogs.showToast({ title, message, preset: 'error' })
    }
    setRemovingId(null)
  }

  return {
    lists,
    pending: value?.pending ?? [],
    decidedTokens,
    removingId,
    approve: (requestToken: string) => decide(true, requestToken),
    deny: (requestToken: string) => decide(false, requestToken),
    remove,
  }
}
