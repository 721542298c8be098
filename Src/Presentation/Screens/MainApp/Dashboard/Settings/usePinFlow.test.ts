import { act, renderHook } from '@testing-library/react'
import { FetchClient, RequestError } from '@/Core/Network'
import { endSession } from '@/Core/Session/sessionNumber'
import { Store } from '@/Core/Store/store'
import { updateToken } from '@/Core/Store/userSlice'
import { disableAppLock, getAppLockSettings } from '@/Services/AppLock/appLock'
import { usePinFlow } from './usePinFlow'

const post = jest.spyOn(FetchClient, 'post')

test.each([
  ['is looked for', () => {}, ['app-lock', 'verify'], '135790'],
  ['is not tried on the account of the next person', endSession, ['app-lock'], undefined],
])('a new PIN whose answer got lost %s', async (_, meanwhile, calls, passcode) => {
  Store.dispatch(updateToken('t'))
  disableAppLock()
  post.mockReset().mockResolvedValue({ success: true })
  post.mockImplementationOnce(async () => {
    meanwhile()
    throw new RequestError('Network error')
  })
  const { result } = renderHook(() => usePinFlow(() => {}))
  for (let times = 0; times < 2; times++) {
    act(() => result.current.tell({ type: 'typed', value: '135790' }))
    await act(() => result.current.submit())
  }
  expect(post.mock.calls.map(([address]) => address.split('/').at(-1))).toEqual(calls)
  expect(getAppLockSettings()?.passcode).toBe(passcode)
})
