import { FetchClient, RequestError } from '@/Core/Network'
import { endSession } from '@/Core/Session/sessionNumber'
import { Store } from '@/Core/Store/store'
import { updateToken } from '@/Core/Store/userSlice'
import { closeAppLock, getAppLockSettings, saveAppLockPasscode } from './appLock'
import { unlock } from './unlock'

it.each<[string, () => void, string, number]>([
  ['counts on the phone that it was typed on', () => {}, 'wrong', 1],
  ['says nothing of the next person', endSession, 'unknown', 0],
])('a wrong PIN whose check got lost %s', async (_, meanwhile, answer, attempts) => {
  Store.dispatch(updateToken('t'))
  saveAppLockPasscode('135790')
  closeAppLock()
  jest.spyOn(FetchClient, 'post').mockImplementationOnce(async () => {
    meanwhile()
    throw new RequestError('Network error')
  })
  expect(await unlock('111111')).toBe(answer)
  expect(getAppLockSettings()?.failedAttempts).toBe(attempts)
})
