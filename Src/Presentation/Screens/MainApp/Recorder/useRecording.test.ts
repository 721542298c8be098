import { act, renderHook } from '@testing-library/react'
import { useRecording } from './useRecording'

test('the last second of a countdown waits for a camera that is not ready', async () => {
  jest.useFakeTimers()
  const record = jest.fn(() => new Promise<never>(() => {}))
  const recorder = (canRecord: boolean) => ({
    camera: { current: { record } as never },
    isInFront: true,
    canRecord,
    flash: false,
    countdownSeconds: 2,
    maxDurationSeconds: 15,
    onMediaCaptured() {},
    onFailed() {},
  })
  const advanceTime = (ms: number) => act(async () => jest.advanceTimersByTime(ms))
  const { result, rerender } = renderHook(useRecording, { initialProps: recorder(true) })
  await act(async () => result.current.press())
  await advanceTime(1500)
  rerender(recorder(false))
  await advanceTime(5000)
  expect(result.current.state).toEqual({ name: 'countingDown', secondsLeft: 1 })
  rerender(recorder(true))
  await advanceTime(1000)
  expect(record).toHaveBeenCalledTimes(1)
  jest.useRealTimers()
})
