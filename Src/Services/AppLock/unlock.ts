import { currentToken } from '@/Core/Session/token'
import { isLockOff, isWrongPasscode, verifyRemoteAppLockPasscode } from '@/Services/Users/appLock'
import { changeLock, lockState } from './appLock'

/** "unknown": neither the server nor this phone can say. */
export type UnlockAnswer = 'open' | 'wrong' | 'unknown'

/** On a bad network nobody waits longer than this: then the phone decides. */
const SERVER_LIMIT_MS = 4000

const late = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('No answer in time')), SERVER_LIMIT_MS)
  })

/** Opens the lock when the PIN is right; a wrong one counts towards the lockout. */
export async function unlock(pin: string): Promise<UnlockAnswer> {
  const token = currentToken()
  let known = lockState().settings?.passcode
  if (token) {
    try {
      await Promise.race([verifyRemoteAppLockPasscode(pin, token), late()])
      changeLock({ type: 'opened', passcode: pin })
      return 'open'
    } catch (error) {
      if (isLockOff(error)) {
        // It was turned off on another phone.
        changeLock({ type: 'synced', enabled: false })
        return 'open'
      }
      if (isWrongPasscode(error)) known = ''
    }
  }
  if (known === undefined) return 'unknown'
  const isRight = known === pin
  changeLock({ type: isRight ? 'opened' : 'failed' })
  return isRight ? 'open' : 'wrong'
}
