import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import {
  appLockChangeCount,
  disableAppLock,
  getAppLockSettings,
  lockApp,
  runWhenAppUnlocked,
  saveAppLockPasscode,
  syncAppLock,
  unlockApp,
} from './appLock'

it('delays callbacks while the app is locked, and drops them at sign-out', async () => {
  const calls: string[] = []
  Store.dispatch(updateUser({ token: 't', isLogin: true, isProfileComplete: true }))
  saveAppLockPasscode('135-790')
  runWhenAppUnlocked(() => calls.push('in use'))
  expect(() => saveAppLockPasscode('1357902')).toThrow('PIN must be exactly 6 digits.')
  lockApp()
  runWhenAppUnlocked(() => calls.push('after the PIN'))
  expect(calls).toEqual(['in use'])
  unlockApp()
  expect(calls).toEqual(['in use', 'after the PIN'])

  lockApp()
  runWhenAppUnlocked(() => calls.push('for the next person'))
  await runSignOutTasks('clear', { token: 't', user: null })
  expect(calls).toHaveLength(2)
})

it('follows the server only if its record is explicit and newer than changes on this phone', async () => {
  const isLockOn = () => getAppLockSettings() !== null
  const lockedSince = (minute: number) => ({
    app_lock_enabled: true,
    app_lock_updated_at: `2027-01-01T10:0${minute}:00Z`,
  })
  const unlocked = { app_lock_enabled: false }
  const now = jest.spyOn(Date, 'now')

  const countBeforePin = appLockChangeCount()
  saveAppLockPasscode('135790', { updatedAt: lockedSince(1).app_lock_updated_at })
  // Just after a change the server's record may be stale.
  syncAppLock(unlocked)
  now.mockReturnValue(Date.now() + 60_000)
  syncAppLock(unlocked, countBeforePin)
  syncAppLock({})
  expect(isLockOn()).toBe(true)
  syncAppLock(unlocked)
  expect(isLockOn()).toBe(false)

  saveAppLockPasscode('135790', { updatedAt: lockedSince(2).app_lock_updated_at })
  disableAppLock()
  syncAppLock(lockedSince(2))
  expect(isLockOn()).toBe(false)
  // Another phone has set a PIN since then.
  syncAppLock(lockedSince(3))
  expect(isLockOn()).toBe(true)

  disableAppLock()
  await runSignOutTasks('clear', { token: 't', user: null })
  // Somebody else signs in: their lock applies, though it is older than the last change here.
  syncAppLock(lockedSince(0))
  expect(isLockOn()).toBe(true)
  now.mockRestore()
})
