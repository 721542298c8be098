import { Alert, type AlertButton } from 'react-native'
import { holdAlerts, showAlert, showLockAlert } from './alert'

/** The system has one at a time, and closes it when the next one comes. */
let onScreen: { title: string; buttons?: AlertButton[]; close(): void } | undefined
jest.spyOn(Alert, 'alert').mockImplementation((title, _, buttons, options) => {
  onScreen?.close()
  onScreen = { title, buttons, close: () => options?.onDismiss?.() }
})

function press(text: string) {
  const button = onScreen?.buttons?.find((one) => one.text === text)
  onScreen = undefined
  button?.onPress?.()
}

test('an alert that the system has closed blocks no other, and one that gave way comes again', async () => {
  const choices = [{ text: 'Save' }, { text: 'Discard', onPress: jest.fn() }]
  const isChosen = showAlert('Leave?', '', choices)
  void showAlert('Paid')
  const closed = onScreen
  onScreen = undefined
  closed?.close()
  await isChosen
  expect(choices[1]?.onPress).not.toHaveBeenCalled()
  expect(onScreen).toMatchObject({ title: 'Paid' })

  // The system leaves it there, over the lock.
  const openLock = holdAlerts('lock')
  press('OK')
  void showLockAlert('Forgotten?')
  expect(onScreen).toMatchObject({ title: 'Forgotten?' })
  press('OK')
  expect(onScreen).toBeUndefined()
  openLock()
  expect(onScreen).toMatchObject({ title: 'Paid' })
})
