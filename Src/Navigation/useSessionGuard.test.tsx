import { act, renderHook } from '@testing-library/react'
import type { PropsWithChildren } from 'react'
import { Provider } from 'react-redux'
import { logOut } from '@/Core/Session/logOut'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { showAlert } from '@/Platform/dialogs/alert'
import { server } from '@/Services/server'
import { useSessionGuard } from './useSessionGuard'

jest.mock('@/Platform/network/http', () => ({
  ...jest.requireActual('@/Platform/network/http'),
  send: jest.fn(async () => ({ status: 401, text: '{"message":"Token expired"}', address: '' })),
}))
jest.mock('@/Platform/dialogs/alert', () => ({
  ...jest.requireActual('@/Platform/dialogs/alert'),
  showAlert: jest.fn(),
}))

const call = async () => {
  await server.get('/api/v1/things').catch(() => {})
}

test('explains a session that the server ended, but not while the person is signing out', async () => {
  jest.useFakeTimers()
  const wrapper = ({ children }: PropsWithChildren) => <Provider store={Store}>{children}</Provider>
  renderHook(useSessionGuard, { wrapper })
  const expectSignOut = async (endSession: () => Promise<void>) => {
    act(() => void Store.dispatch(updateUser({ token: 't', refreshToken: 'r', isLogin: true })))
    await act(async () => {
      void endSession()
      await jest.runAllTimersAsync()
    })
    expect(Store.getState().user.token).toBeNull()
  }
  const refusedCall = jest.fn(call)
  const unsubscribe = onSignOut('send', refusedCall)
  await expectSignOut(() => Store.dispatch(logOut()))
  unsubscribe()
  expect(refusedCall).toHaveBeenCalled()
  expect(showAlert).not.toHaveBeenCalled()

  await expectSignOut(call)
  expect(showAlert).toHaveBeenCalledTimes(1)
})
