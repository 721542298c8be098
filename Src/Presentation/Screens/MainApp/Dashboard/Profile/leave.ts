import { logOut } from '@/Core/Session/logOut'
import { Store } from '@/Core/Store/store'
import { askToConfirm } from '@/Platform/dialogs/alert'
import { translator } from '@/Presentation/Translations/translator'

export async function askToLogOut(): Promise<void> {
  const t = translator.texts()
  const yes = t('profile.logout')
  if (await askToConfirm(yes, t('profile.logoutMessage'), yes, true)) await Store.dispatch(logOut())
}
