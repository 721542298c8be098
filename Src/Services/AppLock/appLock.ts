import { useSyncExternalStore } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { authStorage } from '@/Core/Storage/authStorage'
import { Store, useTypedSelector } from '@/Core/Store/store'
import type { UserState } from '@/Core/Store/userSlice'
import type { CurrentUserProfile } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'
import { serverMayLagBehind } from '@/Services/serverMayLagBehind'
import {
  type AppLockSettings,
  isLater,
  type LockAction,
  type LockState,
  parseLock,
  parsePin,
  reduceLock,
  remainingLockoutMs,
  serializeLock,
} from './lockState'

type LockFields = Pick<CurrentUserProfile, 'app_lock_enabled' | 'app_lock_updated_at'>

const APP_LOCK_STORAGE_KEY = 'appLockSettings'

let state: LockState | undefined
const listeners = createListeners()
/** Callbacks that run once the app is unlocked. */
let unlockCallbacks: (() => void)[] = []

function readStored(): string | undefined {
  try {
    return authStorage.get(APP_LOCK_STORAGE_KEY)
  } catch (error) {
    console.warn('The app lock could not be read:', error)
    return undefined
  }
}

/** Reads the stored lock synchronously, so that nothing private shows before the lock screen. */
function lockState(): LockState {
  state ??= { settings: parseLock(readStored(), Date.now()), unlockedSinceForeground: false }
  return state
}

function setState(next: LockState) {
  state = next
  listeners.notify()
  if (isAppLocked()) return
  const callbacks = unlockCallbacks
  unlockCallbacks = []
  for (const callback of callbacks) callback()
}

function applyAction(action: LockAction): AppLockSettings | null {
  const [previous, now] = [lockState(), Date.now()]
  const next = reduceLock(previous, action, now)
  if (next.settings !== previous.settings)
    authStorage.set(APP_LOCK_STORAGE_KEY, serializeLock(next.settings, now))
  if (next !== previous) setState(next)
  return next.settings
}

/** The lock as this phone knows it; `null`: it is off. */
export const getAppLockSettings = (): AppLockSettings | null => lockState().settings

/** Stores a PIN that was set on this phone. Call this after the server has accepted it. */
export function saveAppLockPasscode(pin: string, { updatedAt }: { updatedAt?: string } = {}) {
  const passcode = parsePin(pin)
  if (!passcode) throw new Error('PIN must be exactly 6 digits.')
  recordChange(applyAction({ type: 'pinSet', passcode, updatedAt: updatedAt || undefined }))
}

/** Turns the lock off on this phone. Call this after the server has turned it off. */
export function disableAppLock() {
  recordChange(getAppLockSettings())
  applyAction({ type: 'synced', enabled: false })
}

let changeCount = 0
/** The last lock that was set or turned off on this phone. */
let lastChange: { changedLock: AppLockSettings | null; changedAt: number } | undefined

function recordChange(changedLock: AppLockSettings | null) {
  changeCount += 1
  lastChange = { changedLock, changedAt: Date.now() }
}

/** Counts the lock's changes on this phone. Read it before loading a record for `syncAppLock`. */
export const appLockChangeCount = (): number => changeCount

/**
 * Updates the lock from the server's record of the person, if `app_lock_enabled` is a boolean.
 * Ignores records that may be stale: those requested before the last change on this phone
 * (`changeCountAtRequest`: `appLockChangeCount()` at that time), and shortly after that change
 * also those without a later `app_lock_updated_at`.
 */
export function syncAppLock(user: LockFields, changeCountAtRequest = changeCount): void {
  const { app_lock_enabled: enabled, app_lock_updated_at: updatedAt } = user
  if (typeof enabled !== 'boolean' || changeCountAtRequest !== changeCount) return
  if (
    lastChange?.changedLock &&
    serverMayLagBehind(lastChange.changedAt) &&
    !isLater(updatedAt, lastChange.changedLock.updatedAt)
  )
    return
  applyAction({ type: 'synced', enabled, updatedAt: updatedAt || undefined })
}

/** Unlocks the app until the person leaves it. `passcode`: one that the server has confirmed. */
export const unlockApp = (passcode?: string, updatedAt?: string) =>
  applyAction({ type: 'opened', passcode, updatedAt })

let leaveCount = 0

/**
 * Counts how often the app was left or reopened. If it changes during a PIN check, the app stays
 * locked.
 */
export const appLeaveCount = (): number => leaveCount

export function lockApp() {
  leaveCount += 1
  return applyAction({ type: 'left' })
}

export const recordFailedUnlockAttempt = () => applyAction({ type: 'failed' })

/** Milliseconds until a PIN can be entered again, after too many wrong ones; 0: at once. */
export const getAppLockRemainingLockout = (): number =>
  remainingLockoutMs(getAppLockSettings(), Date.now())

const useLockState = (): LockState => useSyncExternalStore(listeners.add, lockState)

export const useHasAppLock = (): boolean => useLockState().settings !== null

/** The lock covers the app only for people with a complete profile: others have nothing to hide. */
const hasFullProfile = ({ isLogin, isProfileComplete }: UserState) =>
  isLogin && isProfileComplete === true

const isLocked = ({ settings, unlockedSinceForeground }: LockState) =>
  settings !== null && !unlockedSinceForeground

export const isAppLocked = (): boolean =>
  isLocked(lockState()) && hasFullProfile(Store.getState().user)

export function useAppLocked(): boolean {
  const hasProfile = useTypedSelector(({ user }) => hasFullProfile(user))
  return isLocked(useLockState()) && hasProfile
}

/** Runs the callback at once, or as soon as the app is unlocked. A sign-out drops the callback. */
export function runWhenAppUnlocked(callback: () => void): void {
  if (isAppLocked()) unlockCallbacks.push(callback)
  else callback()
}

/**
 * Resolves once the app is unlocked: it may have locked while the gallery was open, for example.
 */
export const waitUntilAppUnlocked = (): Promise<void> =>
  new Promise((resolve) => runWhenAppUnlocked(resolve))

onSignOut('clear', () => {
  unlockCallbacks = []
  lastChange = undefined
  setState({ settings: null, unlockedSinceForeground: false })
})
