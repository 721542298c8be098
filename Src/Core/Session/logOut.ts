import { clearAuthStorage, mmkvGetData, mmkvStoreData } from '@/Core/Storage/authStorage'
import { clearSessionCaches } from '@/Core/Storage/caches/cacheStorage'
import { removeItems } from '@/Core/Storage/storage'
import { resetAuth } from '@/Core/Store/authSlice'
import type { Operation } from '@/Core/Store/store'
import { logout } from '@/Core/Store/userSlice'
import { holdAlerts } from '@/Platform/dialogs/alert'
import { closeDialogs } from '@/Platform/dialogs/closing'
import { clearCookies } from '@/Platform/webPages/cookies'
import { endSession, sessionNumber, throwIfSessionEnded } from './sessionNumber'
import { runSignOutTasks } from './sessionTasks'
import { afterFirstContent } from './startUp'

const SEND_TIMEOUT_MS = 3000

/** Key of the flag for an unfinished sign-out. Clearing the store at the end deletes the flag. */
const UNFINISHED_LOG_OUT_KEY = 'isLeaving'

/** Whether the app was closed before the last sign-out was finished. */
export const isLogOutUnfinished = (): boolean => mmkvGetData(UNFINISHED_LOG_OUT_KEY) === true

const withTimeout = (timeoutMs: number, promise: Promise<void>) =>
  Promise.race([promise, new Promise<void>((resolve) => setTimeout(resolve, timeoutMs))])

let logOutPromise: Promise<void> | undefined

/** The session that `logOut` is ending on the server. The app stays usable until that succeeds. */
let endingSession: number | undefined

export const isLoggingOut = (): boolean =>
  logOutPromise !== undefined || endingSession === sessionNumber()

interface LogOutOptions {
  /**
   * Gives unsent data a few seconds to be sent. False if the server has ended the session, or to
   * finish an interrupted sign-out.
   */
  sendPending?: boolean
  /**
   * Ends the session on the server before the sign-out on the phone. Meanwhile `isLoggingOut` is
   * true, so a rejected token is expected. If it fails, the person stays signed in.
   */
  endServerSession?(): Promise<void>
}

/**
 * Signs out on this phone and deletes the person's drafts. With `sendPending: false` it deletes none:
 * if the server has ended the session, the person finds them after signing in again.
 */
export const logOut =
  ({ sendPending = true, endServerSession }: LogOutOptions = {}): Operation<Promise<void>> =>
  async (dispatch, getState) => {
    if (endServerSession) {
      const session = sessionNumber()
      endingSession = session
      await endServerSession().catch((failure) => {
        endingSession = undefined
        throw failure
      })
      // Throws if the session has ended another way meanwhile: somebody else may be signed in.
      throwIfSessionEnded(session)
    }
    if (logOutPromise) return logOutPromise
    // Android's own dialogs cannot be closed by the app, so none may open during the sign-out.
    const releaseAlerts = holdAlerts('leaving')
    logOutPromise = (async () => {
      const { token } = getState().user
      if (token && sendPending) {
        mmkvStoreData(true, UNFINISHED_LOG_OUT_KEY)
        await withTimeout(SEND_TIMEOUT_MS, runSignOutTasks('send', getState().user))
      } else if (token) await runSignOutTasks('keep', getState().user)
      await removeItems(['activeProfile', 'reactionMode'])
      // Read again: sending may have refreshed the token.
      const session = getState().user
      // No `await` from here on, or a screen could write into a store that was already cleared.
      endSession()
      closeDialogs()
      void runSignOutTasks('clear', session)
      clearSessionCaches()
      clearAuthStorage()
      mmkvStoreData({ isFirstTime: false }, 'isFirstTime')
      dispatch(resetAuth())
      dispatch(logout())
      // Otherwise a payment service would recognise the last person who paid on this phone.
      clearCookies()
      afterFirstContent(() => void runSignOutTasks('after', session))
    })().finally(() => {
      logOutPromise = undefined
      releaseAlerts()
    })
    return logOutPromise
  }
