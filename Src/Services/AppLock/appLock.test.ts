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

it('holds back what others could answer, and drops it when the person signs out instead', async () => {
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

it('is turned on and off only by clear words that are newer than what was done here', () => {
  const isOn = () => getAppLockSettings() !== null
  const beforeThePin = appLockChanges()
  saveAppLockPasscode('135790')
  syncAppLock({ app_lock_enabled: false }, beforeThePin)
  syncAppLock({})
  expect(isOn()).toBe(true)

  const beforeTurningOff = appLockChanges()
  disableAppLock()
  syncAppLock({ app_lock_enabled: true }, beforeTurningOff)
  expect(isOn()).toBe(false)
  syncAppLock({ app_lock_enabled: true })
  expect(isOn()).toBe(true)
  syncAppLock({ app_lock_enabled: false })
  expect(isOn()).toBe(false)
})
