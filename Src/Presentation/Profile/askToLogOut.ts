import { logOut } from '@/Core/Session/logOut'
import { ownId } from '@/Core/Session/ownId'
import { hasUnsent } from '@/Core/Storage/unsent'
import { Store } from '@/Core/Store/store'
import { askToConfirm } from '@/Platform/dialogs/alert'
import { translator } from '@/Presentation/Translations/translator'
import { messageStore } from '@/Services/Messages/messageStore'
import { getTasks } from '@/Services/Uploads/postUploadService'

/** What a sign-out would delete for good. */
function whatIsLost(): 'logoutUnsent' | 'logoutDraft' | undefined {
  const isSending = getTasks().some(({ status }) => status !== 'success')
  if (isSending || messageStore().waitingIn().length > 0) return 'logoutUnsent'
  return hasUnsent(ownId()) ? 'logoutDraft' : undefined
}

export async function askToLogOut(onLeaving?: () => void): Promise<void> {
  const t = translator.texts()
  const message = t(`settingsScreen.alerts.${whatIsLost() ?? 'logoutMessage'}`)
  const yes = t('settingsScreen.session.logout')
  if (!(await askToConfirm(t('settingsScreen.alerts.logoutTitle'), message, yes, true))) return
  onLeaving?.()
  await Store.dispatch(logOut())
}
