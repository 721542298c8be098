import type { AlertHold } from './alert.types'
import { createAlertQueue, type ShownAlert } from './alertQueue'
import { closeDialogs } from './closing'

function createPhone() {
  let shown: ShownAlert | null = null
  const queue = createAlertQueue((alert) => {
    shown = alert
  })
  const releases = new Map<AlertHold, () => void>()
  return {
    ...queue,
    title: () => shown?.title,
    hold: (hold: AlertHold) => releases.set(hold, queue.holdAlerts(hold)),
    release: (hold: AlertHold) => releases.get(hold)?.(),
    press(text?: string) {
      const button = text
        ? shown?.buttons.find((choice) => choice.text === text)
        : shown?.backButton
      if (!shown || !button) throw new Error(`No button ${text}`)
      shown.press(button)
    },
  }
}

type Step = (phone: ReturnType<typeof createPhone>) => unknown
const openAlert =
  (title: string): Step =>
  ({ showAlert }) =>
    showAlert(title)
const openLockAlert: Step = ({ showLockAlert }) => showLockAlert('Forgotten?')
const ok: Step = ({ press }) => press('OK')
const lock: Step = ({ hold }) => hold('lock')
const unlock: Step = ({ release }) => release('lock')
const leave: Step = ({ hold }) => hold('leaving')
const home: Step = () => window.phone?.state?.('background')
const back: Step = () => window.phone?.state?.('active')
const signOut: Step = closeDialogs

afterEach(() => window.phone?.state?.('active'))

/** Each case lists its steps, and after each step the title of the alert that is open then. */
it.each<[string, [Step, string?][]]>([
  [
    'waits for the person to come back',
    [
      [home],
      [openAlert('Not sent')],
      [back, 'Not sent'],
      [openAlert('Later'), 'Not sent'],
      [ok, 'Later'],
    ],
  ],
  [
    'is shown again after the person has left the app and come back',
    [[openAlert('Paid'), 'Paid'], [home], [back, 'Paid'], [ok]],
  ],
  [
    'is held back while the app is locked, and shown again after the PIN',
    [
      [openAlert('Paid'), 'Paid'],
      [lock],
      [openAlert('Not sent')],
      [openLockAlert, 'Forgotten?'],
      [ok],
      [unlock, 'Paid'],
      [ok, 'Not sent'],
    ],
  ],
  [
    'waits for the lock also when the person comes back to it',
    [[home], [openAlert('Not sent')], [lock], [back], [unlock, 'Not sent']],
  ],
  [
    'is shown once when two presses cause the same message',
    [[openAlert('Paid'), 'Paid'], [openAlert('Paid'), 'Paid'], [ok], [openAlert('Paid'), 'Paid']],
  ],
  [
    'is cancelled at sign-out, open or queued, without blocking those of the next session',
    [
      [openAlert('Paid'), 'Paid'],
      [openAlert('Not sent'), 'Paid'],
      [leave],
      [openAlert('Late')],
      [signOut],
      [({ release }) => release('leaving')],
      [openAlert('Session ended'), 'Session ended'],
      [ok],
    ],
  ],
])('an alert %s', (_, steps) => {
  const phone = createPhone()
  const titles = steps.map(([step]) => {
    step(phone)
    return phone.title()
  })
  expect(titles).toEqual(steps.map(([, title]) => title))
})

it('an alert opened by a button waits for those queued before, and each resolves when it is closed', async () => {
  const { showAlert, press, title } = createPhone()
  const closed: string[] = []
  const open = (name: string, onPress?: () => void) =>
    showAlert(name, undefined, onPress && [{ text: 'More', onPress }]).then(() => closed.push(name))
  open('first', () => {
    // The alert is closed already, so that a field opened by the button can take the focus.
    expect(title()).toBeUndefined()
    void open('third')
  })
  open('second')
  press('More')
  expect(title()).toBe('second')
  press('OK')
  press('OK')
  expect(title()).toBeUndefined()
  await Promise.resolve()
  expect(closed).toEqual(['first', 'second', 'third'])
})

it('askToConfirm is true only for the confirm button, and false after a sign-out', async () => {
  const { askToConfirm, afterAlerts: onceAnswered, press } = createPhone()
  const ask = () => askToConfirm('Delete?', 'For good', 'Delete', true)
  const answers = [ask(), ask(), ask()]
  press('Delete')
  press()
  const next = jest.fn()
  onceAnswered(next)
  closeDialogs()
  expect(await Promise.all(answers)).toEqual([true, false, false])
  await Promise.resolve()
  expect(next).not.toHaveBeenCalled()
})

it('the back button does not close an alert with two choices and no cancel button', () => {
  const { showAlert, press } = createPhone()
  void showAlert('Leave?', '', [{ text: 'Save' }, { text: 'Discard' }])
  expect(() => press()).toThrow()
})
