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

/** "unknown": neither the server nor this phone can say. "left": the person has gone meanwhile. */
type UnlockAnswer = 'open' | 'wrong' | 'unknown' | 'left'

/** On a bad network nobody waits longer than this for what the phone knows itself. */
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
      // Any other PIN may have been set on another phone: only the server can tell.
      const { updatedAt } = await (pin === pinOfPhone() ? Promise.race([answer, late()]) : answer)
      return open(pin, updatedAt)
    } catch (error) {
      // The lock that is there now is the next person's.
      if (session !== sessionNumber()) return 'unknown'
      if (isLockOff(error)) {
        // It was turned off on another phone.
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
