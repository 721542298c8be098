import { runSignOutTasks } from '@/Core/Session/sessionTasks'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import {
  appLockChanges,
  closeAppLock,
  disableAppLock,
  getAppLockSettings,
  onceUnlocked,
  openAppLock,
  saveAppLockPasscode,
  syncAppLock,
} from './appLock'

it('delays callbacks while the app is locked, and drops them at sign-out', async () => {
  const seen: string[] = []
  Store.dispatch(updateUser({ token: 't', isLogin: true, isProfileComplete: true }))
  saveAppLockPasscode('135-790')
  onceUnlocked(() => seen.push('in use'))
  expect(() => saveAppLockPasscode('1357902')).toThrow('PIN must be exactly 6 digits.')
  closeAppLock()
  onceUnlocked(() => seen.push('after the PIN'))
  expect(seen).toEqual(['in use'])
  openAppLock()
  expect(seen).toEqual(['in use', 'after the PIN'])

  closeAppLock()
  onceUnlocked(() => seen.push('for the next person'))
  await runSignOutTasks('clear', { token: 't', user: null })
  expect(seen).toHaveLength(2)
})

it('follows the server only if its record is explicit and newer than changes on this phone', async () => {
  const isOn = () => getAppLockSettings() !== null
  const onSince = (minute: number) => ({
    app_lock_enabled: true,
    app_lock_updated_at: `2027-01-01T10:0${minute}:00Z`,
  })
  const off = { app_lock_enabled: false }
  const now = jest.spyOn(Date, 'now')

  const beforeThePin = appLockChanges()
  saveAppLockPasscode('135790', { updatedAt: onSince(1).app_lock_updated_at })
  // Just after a change the server's record may be stale.
  syncAppLock(off)
  now.mockReturnValue(Date.now() + 60_000)
  syncAppLock(off, beforeThePin)
  syncAppLock({})
  expect(isOn()).toBe(true)
  syncAppLock(off)
  expect(isOn()).toBe(false)

  saveAppLockPasscode('135790', { updatedAt: onSince(2).app_lock_updated_at })
  disableAppLock()
  syncAppLock(onSince(2))
  expect(isOn()).toBe(false)
  // Another phone has set a PIN since then.
  syncAppLock(onSince(3))
  expect(isOn()).toBe(true)

  disableAppLock()
  await runSignOutTasks('clear', { token: 't', user: null })
  // Somebody else signs in: their lock applies, though it is older than the last change here.
  syncAppLock(onSince(0))
  expect(isOn()).toBe(true)
  now.mockRestore()
})
