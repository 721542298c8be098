import { logOut } from '@/Core/Session/logOut'
import { Store } from '@/Core/Store/store'
import { askToConfirm } from '@/Platform/dialogs/alert'
import { translator } from '@/Presentation/Translations/translator'
import { messageStore } from '@/Services/Messages/messageStore'
import { getTasks } from '@/Services/Uploads/postUploadService'

/** Whoever signs out leaves behind nothing that still waits to be sent. */
const hasUnsent = () =>
  messageStore().waitingIn().length > 0 || getTasks().some(({ status }) => status !== 'success')

export async function askToLogOut(onLeaving?: () => void): Promise<void> {
  const t = translator.texts()
  const message = t(`settingsScreen.alerts.${hasUnsent() ? 'logoutUnsent' : 'logoutMessage'}`)
  const yes = t('settingsScreen.session.logout')
  if (!(await askToConfirm(t('settingsScreen.alerts.logoutTitle'), message, yes, true))) return
  onLeaving?.()
  await Store.dispatch(logOut())
}
