import { acts } from '../../../scripts/phone/device/front'
import { holdAlerts, showAlert, showLockAlert } from './alert'

const { answer, dismiss } = acts
const titleOnScreen = () => acts.dialog()?.title

test('an alert closed by Android does not block the next, and one held back by the lock is shown again', async () => {
  const choices = [{ text: 'Save' }, { text: 'Discard', onPress: jest.fn() }]
  const isChosen = showAlert('Leave?', '', choices)
  void showAlert('Paid')
  dismiss()
  await isChosen
  expect(choices[1]?.onPress).not.toHaveBeenCalled()
  expect(titleOnScreen()).toBe('Paid')

  // Android cannot hide the open alert "Paid" when the app locks, so its "OK" is ignored.
  const openLock = holdAlerts('lock')
  answer('OK')
  void showLockAlert('Forgotten?')
  expect(titleOnScreen()).toBe('Forgotten?')
  answer('OK')
  expect(titleOnScreen()).toBeUndefined()
  openLock()
  expect(titleOnScreen()).toBe('Paid')
})
