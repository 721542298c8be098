import { currentUserId } from '@/Core/Session/currentUserId'
import { logOut } from '@/Core/Session/logOut'
import { hasUnsent } from '@/Core/Storage/unsent'
import { Store } from '@/Core/Store/store'
import { showAlert } from '@/Platform/dialogs/alert'
import { translator } from '@/Presentation/Translations/translator'
import { messageStore } from '@/Services/Messages/messageStore'
import { getTasks } from '@/Services/Uploads/postUploadService'

/**
 * The key of the warning about what signing out deletes. Drafts are only mentioned if no post or
 * message is waiting to be sent.
 */
export function logOutWarningKey(): 'logoutUnsent' | 'logoutDraft' | undefined {
  const isSending = getTasks().some(({ status }) => status !== 'success')
  if (isSending || messageStore().conversationIdsWithQueue().length > 0) return 'logoutUnsent'
  return hasUnsent(currentUserId()) ? 'logoutDraft' : undefined
}

interface Options {
  /** The lock screen passes `showLockAlert`: other alerts are held back while the app is locked. */
  show?: typeof showAlert
  onConfirm?(): void
}

export async function askToLogOut({ show = showAlert, onConfirm }: Options = {}): Promise<void> {
  const t = translator.getT()
  let result: Promise<void> | undefined
  const startLogOut = () => {
    onConfirm?.()
    result = Store.dispatch(logOut())
  }
  const message = t(`settingsScreen.alerts.${logOutWarningKey() ?? 'logoutMessage'}`)
  await show(t('settingsScreen.alerts.logoutTitle'), message, [
    { text: t('dialogs.cancel'), style: 'cancel' },
    { text: t('settingsScreen.session.logout'), style: 'destructive', onPress: startLogOut },
  ])
  await result
}
