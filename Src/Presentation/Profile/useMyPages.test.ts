import { act, renderHook } from '@testing-library/react'
import { FetchClient, RequestError } from '@/Core/Network'
import { useMyPages } from './useMyPages'

it('leaves nobody waiting who has no pages, where the server finds no empty list', async () => {
  jest.spyOn(FetchClient, 'get').mockRejectedValue(new RequestError('No pages found', 404))
  const { result } = renderHook(() => useMyPages())
  await act(async () => {})
  expect(result.current).toMatchObject({ value: [], problem: undefined })
})
