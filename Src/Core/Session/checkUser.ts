import { parseBoolean } from '@/Core/parsers'
import { parseCurrentUser } from '@/Core/person'
import { mmkvGetData, mmkvStoreData } from '@/Core/Storage/authStorage'
import type { AuthSession } from '@/Core/Storage/storage.types'
import { changeTheme } from '@/Core/Store/settingsSlice'
import type { AppDispatch, Operation } from '@/Core/Store/store'
import { updateTheme } from '@/Core/Store/themeSlice'
import {
  type Appearance,
  updateIsLoading,
  updateisFirstTime,
  updateUser,
} from '@/Core/Store/userSlice'
import { isLogOutUnfinished, logOut } from './logOut'
import { migrateAuthFromAsyncStorage } from './migrateAuth'
import { restorePreferences } from './preferences'

const isAppearance = (value: unknown): value is Appearance =>
  value === 'light' || value === 'dark' || value === 'system'

/** Restores session, theme and first-run flag synchronously, so that the first render has them. */
function restoreSession(dispatch: AppDispatch): void {
  const session = mmkvGetData<Partial<AuthSession>>('user')
  const storedTheme = mmkvGetData<{ theme?: unknown; themeMode?: unknown }>('theme')
  const firstRun = mmkvGetData<{ isFirstTime?: boolean }>('isFirstTime')

  if (storedTheme) dispatch(updateTheme(storedTheme))
  const token = typeof session?.token === 'string' ? session.token : ''
  if (session && token) {
    const user = session.user && parseCurrentUser(session.user)
    dispatch(
      updateUser({
        ...session,
        user,
        token,
        isLogin: true,
        isProfileComplete:
          parseBoolean(session.isProfileComplete) ?? user?.isProfileComplete ?? true,
      }),
    )
  }
  if (isAppearance(storedTheme?.theme)) {
    dispatch(changeTheme(storedTheme.theme))
    dispatch(updateUser({ theme: storedTheme.theme }))
  }
  if (firstRun) {
    dispatch(updateisFirstTime(firstRun.isFirstTime === true))
  } else {
    dispatch(updateisFirstTime(!token))
    mmkvStoreData({ isFirstTime: !token }, 'isFirstTime')
  }
}

/**
 * Restores the state of the last run when the app starts. A stored session is restored
 * synchronously; without one, this first waits for the storage of older versions.
 */
export const checkUser = (): Operation<Promise<void>> => async (dispatch) => {
  try {
    if (isLogOutUnfinished()) {
      // Restore the session first: the sign-out tasks need to know whose it was.
      dispatch(updateUser({ ...mmkvGetData<AuthSession>('user'), isLogin: false }))
      await dispatch(logOut({ sendPending: false }))
    }
    const migration = migrateAuthFromAsyncStorage()
    if (!mmkvGetData('user')) await migration
    restoreSession(dispatch)
  } catch (error) {
    console.warn('checkUser error:', error)
  }
  dispatch(updateIsLoading(false))
  void restorePreferences(dispatch)
}
