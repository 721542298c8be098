import { sessionNumber } from '@/Core/Session/sessionNumber'
import { currentToken } from '@/Core/Session/token'
import {
  appLockClosings,
  disableAppLock,
  getAppLockSettings,
  openAppLock,
  recordFailedUnlockAttempt,
} from './appLock'
import { isLockOff, isWrongPasscode, verifyRemoteAppLockPasscode } from './remoteLock'

/** "unknown": the PIN could not be checked. "left": the person left the app during the check. */
type UnlockAnswer = 'open' | 'wrong' | 'unknown' | 'left'

/** After this time without a response, a PIN that matches the stored one unlocks the app. */
const SERVER_LIMIT_MS = 4000

const late = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('No answer in time')), SERVER_LIMIT_MS)
  })

const pinOfPhone = () => getAppLockSettings()?.passcode

/** Opens the lock when the PIN is right; a wrong one counts towards the lockout. */
export async function unlock(pin: string): Promise<UnlockAnswer> {
  const session = sessionNumber()
  const closings = appLockClosings()
  const open = (...confirmed: Parameters<typeof openAppLock>): UnlockAnswer => {
    if (closings !== appLockClosings()) return 'left'
    openAppLock(...confirmed)
    return 'open'
  }
  let isRefused = false
  if (currentToken()) {
    try {
      const answer = verifyRemoteAppLockPasscode(pin)
      // Shorten the wait only for the stored PIN. Another may be new, set on a different phone:
      // give the server time to confirm it.
      const { updatedAt } = await (pin === pinOfPhone() ? Promise.race([answer, late()]) : answer)
      return open(pin, updatedAt)
    } catch (error) {
      // The session has ended meanwhile: the lock may be the next person's.
      if (session !== sessionNumber()) return 'unknown'
      if (isLockOff(error)) {
        // The lock was turned off, for example on another phone.
        disableAppLock()
        return 'open'
      }
      isRefused = isWrongPasscode(error)
    }
  }
  const known = isRefused ? '' : pinOfPhone()
  if (known === undefined) return 'unknown'
  if (known === pin) return open()
  recordFailedUnlockAttempt()
  return 'wrong'
}
