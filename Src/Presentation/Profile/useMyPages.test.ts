import { act, renderHook } from '@testing-library/react'
import { FetchClient, RequestError } from '@/Core/Network'
import { useMyPages } from './useMyPages'

it('gives an empty list if the server answers 404 to a person without pages', async () => {
  jest.spyOn(FetchClient, 'get').mockRejectedValue(new RequestError('No pages found', 404))
  const { result } = renderHook(() => useMyPages())
  await act(async () => {})
  expect(result.current).toMatchObject({ value: [], problem: undefined })
})
