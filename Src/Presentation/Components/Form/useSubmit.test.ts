import { act, renderHook } from '@testing-library/react'
import { NotSentError, RequestError } from '@/Core/Network'
import { endSession } from '@/Core/Session/sessionNumber'
import { showAlert } from '@/Platform/dialogs/alert'
import { FieldError, type SubmitOptions, useSubmit } from './useSubmit'

jest.mock('@/Platform/dialogs/alert', () => ({ showAlert: jest.fn() }))

type Name = 'name' | 'price'
type Options = SubmitOptions<Name, string>

/** A form that creates a new `values` object on every render. */
const renderForm = (overrides: Partial<Options>, form = { name: 'Tea', price: '5' }) => {
  const failed = jest.fn()
  const done = jest.fn()
  const hook = renderHook(
    (values: typeof form) =>
      useSubmit<Name, string>({
        values: { ...values },
        validate: () => ({
          name: !values.name && 'Enter a name.',
          price: !values.price && 'Enter a price.',
        }),
        send: async () => 'made',
        onSuccess: done,
        onFailure: failed,
        ...overrides,
      }),
    { initialProps: form },
  )
  const press = () => act(() => hook.result.current.press())
  const fieldStates = () => [hook.result.current.field('name'), hook.result.current.field('price')]
  return { ...hook, press, marks: fieldStates, done, failed }
}

test('shows errors at empty fields, scrolls to the first, and removes an error once it is fixed', async () => {
  const send = jest.fn()
  const { press, marks, rerender } = renderForm({ send }, { name: '', price: '' })
  expect(marks()).toEqual([{}, {}])
  await press()
  expect(marks()).toEqual([
    { error: 'Enter a name.', scrollTrigger: 1 },
    { error: 'Enter a price.' },
  ])
  rerender({ name: 'Tea', price: '' })
  expect(marks()[0]?.error).toBeUndefined()
  await press()
  expect(marks()).toEqual([{}, { error: 'Enter a price.', scrollTrigger: 2 }])
  expect(send).not.toHaveBeenCalled()
})

test('shows field errors from the server until the form changes', async () => {
  const send = () => Promise.reject(new FieldError<Name>({ name: 'Taken.' }))
  const { press, marks, rerender, failed } = renderForm({ send })
  await press()
  expect(marks()[0]).toEqual({ error: 'Taken.', scrollTrigger: expect.any(Number) })
  rerender({ name: 'Tea house', price: '5' })
  expect(marks()[0]?.error).toBeUndefined()
  expect(failed).not.toHaveBeenCalled()
})

test('shows a field error in a dialog if the form was closed meanwhile', async () => {
  let rejectSend = (_: Error) => {}
  const send = () =>
    new Promise<string>((_, reject) => {
      rejectSend = reject
    })
  const { press, unmount } = renderForm({ send, failureTitle: 'Not saved', onFailure: undefined })
  const pressed = press()
  unmount()
  rejectSend(new FieldError<Name>({ name: 'Taken.' }))
  await pressed
  expect(showAlert).toHaveBeenLastCalledWith('Not saved', 'Taken.')
})

test.each<[string, Error, string | undefined, 'done' | 'failed']>([
  ['was refused', new RequestError('No.', 400), 'made', 'failed'],
  ['got no answer, and has arrived', new RequestError('Lost.'), 'made', 'done'],
  ['got no answer, and has not arrived', new RequestError('Lost.'), undefined, 'failed'],
])('calls done or failed after a press that %s', async (_, error, foundResult, callback) => {
  const { press, done, failed } = renderForm({
    send: () => Promise.reject(error),
    findResult: async () => foundResult,
  })
  await press()
  expect([done.mock.calls.length, failed.mock.calls.length]).toEqual(
    callback === 'done' ? [1, 0] : [0, 1],
  )
  if (callback === 'failed') {
    expect(failed.mock.calls[0][1]).toMatchObject({ isOutcomeUnknown: error.message === 'Lost.' })
  }
})

test.each<[string, Error, string[]]>([
  ['was refused', new RequestError('No.', 400), ['Not sent', 'No.']],
  ['had no network', new NotSentError('Offline.'), ['Not sent', 'Offline.']],
  ['may have arrived', new RequestError('Lost.', 500), ['Not sure', 'Try again.']],
])('shows the right dialog after a press that %s', async (_, error, dialog) => {
  const { press } = renderForm({
    send: () => Promise.reject(error),
    onFailure: undefined,
    failureTitle: 'Not sent',
    unknownOutcomeDialog: ['Not sure', 'Try again.'],
  })
  await press()
  expect(showAlert).toHaveBeenLastCalledWith(...dialog)
})

/** The user signs out while the call is in flight. */
const afterSignOut = (send: () => Promise<string>) => () => {
  endSession()
  return send()
}
const succeed = async () => 'made'
const loseResponse = () => Promise.reject(new RequestError('Lost.'))

test.each<[string, Partial<Options>]>([
  ['has arrived', { send: afterSignOut(succeed) }],
  ['has failed', { send: afterSignOut(loseResponse) }],
  ['had to be looked up', { send: loseResponse, findResult: afterSignOut(succeed) }],
])('ignores a call that %s if the user has signed out meanwhile', async (_, overrides) => {
  const { press, done, failed } = renderForm(overrides)
  await press()
  expect([done, failed].flatMap(({ mock }) => mock.calls)).toEqual([])
})

test('sends once however often it is pressed', async () => {
  let resolveSend = (_: string) => {}
  const send = jest.fn(
    () =>
      new Promise<string>((resolve) => {
        resolveSend = resolve
      }),
  )
  const { result, done } = renderForm({ send })
  act(() => {
    void result.current.press()
    void result.current.press()
  })
  expect(result.current.busy).toBe(true)
  await act(async () => resolveSend('made'))
  expect([send.mock.calls.length, done.mock.calls.length]).toEqual([1, 1])
})
