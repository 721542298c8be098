import { sessionNumber } from '@/Core/Session/sessionNumber'
import { currentToken } from '@/Core/Session/token'
import {
  disableAppLock,
  getAppLockSettings,
  openAppLock,
  recordFailedUnlockAttempt,
} from './appLock'
import { isLockOff, isWrongPasscode, verifyRemoteAppLockPasscode } from './remoteLock'

/** "unknown": neither the server nor this phone can say. */
type UnlockAnswer = 'open' | 'wrong' | 'unknown'

/** On a bad network nobody waits longer than this: then the phone decides. */
const SERVER_LIMIT_MS = 4000

const late = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('No answer in time')), SERVER_LIMIT_MS)
  })

/** Opens the lock when the PIN is right; a wrong one counts towards the lockout. */
export async function unlock(pin: string): Promise<UnlockAnswer> {
  let known = getAppLockSettings()?.passcode
  const session = sessionNumber()
  if (currentToken()) {
    try {
      await Promise.race([verifyRemoteAppLockPasscode(pin), late()])
      openAppLock(pin)
      return 'open'
    } catch (error) {
      // The lock that is there now is the next person's.
      if (session !== sessionNumber()) return 'unknown'
      if (isLockOff(error)) {
        // It was turned off on another phone.
        disableAppLock()
        return 'open'
      }
      if (isWrongPasscode(error)) known = ''
    }
  }
  if (known === undefined) return 'unknown'
  if (known !== pin) {
    recordFailedUnlockAttempt()
    return 'wrong'
  }
  openAppLock()
  return 'open'
}
