import { alertQueue, type ShownAlert } from './alertQueue'

let shown: ShownAlert | null = null
const { showAlert, askToConfirm } = alertQueue((alert) => {
  shown = alert
})

function press(text: string) {
  const button = shown?.buttons.find((candidate) => candidate.text === text)
  if (!shown || !button) throw new Error(`No button ${text}`)
  shown.press(button)
}

it('shows one alert after the other, and one that a button opens after those that wait', async () => {
  const closed: string[] = []
  const open = (title: string, onPress?: () => void) =>
    showAlert(title, undefined, onPress && [{ text: 'More', onPress }]).then(() =>
      closed.push(title),
    )
  open('first', () => void open('third'))
  open('second')
  expect(shown?.title).toBe('first')
  const first = shown
  press('More')
  first?.press(first.buttons[0] ?? { text: '' })
  expect(shown?.title).toBe('second')
  press('OK')
  expect(shown?.title).toBe('third')
  press('OK')
  expect(shown).toBeNull()
  await Promise.resolve()
  expect(closed).toEqual(['first', 'second', 'third'])
})

it('takes only the button itself for a yes', async () => {
  const first = askToConfirm('Delete?', 'For good', 'Delete', true)
  press('Delete')
  expect(await first).toBe(true)
  const second = askToConfirm('Delete?', 'For good', 'Delete', true)
  if (shown?.backButton) shown.press(shown.backButton)
  expect(await second).toBe(false)
})

it('lets the back button close an alert only where that has one meaning', async () => {
  void showAlert('Leave?', '', [{ text: 'Save' }, { text: 'Discard' }])
  expect(shown?.backButton).toBeUndefined()
  press('Save')
})
