import type { AppNavigation } from '@/Core/Navigation/routes'
import { logOut } from '@/Core/Session/logOut'
import { Store } from '@/Core/Store/store'

/** For a person who signed up with the wrong address, or on somebody else's phone. */
export async function leaveAccount(navigation: AppNavigation): Promise<void> {
  // Whoever counts as signed in is led to the sign-in by the end of the session itself.
  const { isLogin } = Store.getState().user
  await Store.dispatch(logOut())
  if (!isLogin) navigation.reset({ index: 0, routes: [{ name: 'LoginScreen' }] })
}
