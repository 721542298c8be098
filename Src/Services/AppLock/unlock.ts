import { sessionNumber } from '@/Core/Session/sessionNumber'
import { currentToken } from '@/Core/Session/token'
import {
  appLeaveCount,
  disableAppLock,
  getAppLockSettings,
  recordFailedUnlockAttempt,
  unlockApp,
} from './appLock'
import { isLockOff, isWrongPasscode, verifyRemoteAppLockPasscode } from './remoteLock'

/** "unknown": the PIN could not be checked. "left": the person left the app during the check. */
type UnlockResult = 'open' | 'wrong' | 'unknown' | 'left'

/** After this time without a response, a PIN that matches the stored one unlocks the app. */
const SERVER_TIMEOUT_MS = 4000

const rejectAfterTimeout = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('No answer in time')), SERVER_TIMEOUT_MS)
  })

const storedPin = () => getAppLockSettings()?.passcode

/** Opens the lock when the PIN is right; a wrong one counts towards the lockout. */
export async function unlock(pin: string): Promise<UnlockResult> {
  const session = sessionNumber()
  const leaveCountBefore = appLeaveCount()
  const finishUnlock = (...confirmed: Parameters<typeof unlockApp>): UnlockResult => {
    if (leaveCountBefore !== appLeaveCount()) return 'left'
    unlockApp(...confirmed)
    return 'open'
  }
  let isWrongPin = false
  if (currentToken()) {
    try {
      const check = verifyRemoteAppLockPasscode(pin)
      // Shorten the wait only for the stored PIN. Another may be new, set on a different phone:
      // give the server time to confirm it.
      const { updatedAt } = await (pin === storedPin()
        ? Promise.race([check, rejectAfterTimeout()])
        : check)
      return finishUnlock(pin, updatedAt)
    } catch (error) {
      // The session has ended meanwhile: the lock may be the next person's.
      if (session !== sessionNumber()) return 'unknown'
      if (isLockOff(error)) {
        // The lock was turned off, for example on another phone.
        disableAppLock()
        return 'open'
      }
      isWrongPin = isWrongPasscode(error)
    }
  }
  const expectedPin = isWrongPin ? '' : storedPin()
  if (expectedPin === undefined) return 'unknown'
  if (expectedPin === pin) return finishUnlock()
  recordFailedUnlockAttempt()
  return 'wrong'
}
