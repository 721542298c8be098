import { act, renderHook } from '@testing-library/react'
import type { PropsWithChildren } from 'react'
import { Provider } from 'react-redux'
import { RequestError } from '@/Core/Network'
import { Store } from '@/Core/Store/store'
import * as devices from '@/Services/Auth/devices'
import { useDeviceSecurity } from './useDeviceSecurity'

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useFocusEffect: () => {},
}))

test('a login that was declined stays so while the list is on its way, a refused one can be decided again', async () => {
  const waiting = ['one', 'two', 'three'].map((requestToken) => ({ requestToken }))
  jest.spyOn(devices, 'fetchPendingDeviceApprovals').mockResolvedValue(waiting as never)
  jest.spyOn(devices, 'fetchAuthorizedDevices').mockResolvedValue([])
  const deny = jest.spyOn(devices, 'denyDeviceApproval').mockResolvedValue()
  const { result } = renderHook(() => useDeviceSecurity(), {
    wrapper: ({ children }: PropsWithChildren) => <Provider store={Store}>{children}</Provider>,
  })
  await act(() => result.current.deny('one'))
  await act(() => result.current.deny('two'))
  deny.mockRejectedValueOnce(new RequestError('Not now.', 400))
  await act(() => result.current.deny('three'))
  expect(result.current.acting).toEqual(['one', 'two'])
})
