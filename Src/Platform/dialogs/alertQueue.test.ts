import type { AlertHold } from './alert.types'
import { alertQueue, type ShownAlert } from './alertQueue'
import { closeDialogs } from './closing'

function aPhone() {
  let shown: ShownAlert | null = null
  const queue = alertQueue((alert) => {
    shown = alert
  })
  const releases = new Map<AlertHold, () => void>()
  return {
    ...queue,
    title: () => shown?.title,
    hold: (hold: AlertHold) => releases.set(hold, queue.holdAlerts(hold)),
    release: (hold: AlertHold) => releases.get(hold)?.(),
    press(text?: string) {
      const button = text ? shown?.buttons.find((one) => one.text === text) : shown?.backButton
      if (!shown || !button) throw new Error(`No button ${text}`)
      shown.press(button)
    },
  }
}

type Step = (phone: ReturnType<typeof aPhone>) => unknown
const alertOf =
  (title: string): Step =>
  ({ showAlert }) =>
    showAlert(title)
const tellOfLock: Step = ({ showLockAlert }) => showLockAlert('Forgotten?')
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
      [alertOf('Not sent')],
      [back, 'Not sent'],
      [alertOf('Later'), 'Not sent'],
      [ok, 'Later'],
    ],
  ],
  [
    'is shown again after the person has left the app and come back',
    [[alertOf('Paid'), 'Paid'], [home], [back, 'Paid'], [ok]],
  ],
  [
    'is held back while the app is locked, and shown again after the PIN',
    [
      [alertOf('Paid'), 'Paid'],
      [lock],
      [alertOf('Not sent')],
      [tellOfLock, 'Forgotten?'],
      [ok],
      [unlock, 'Paid'],
      [ok, 'Not sent'],
    ],
  ],
  [
    'waits for the lock also when the person comes back to it',
    [[home], [alertOf('Not sent')], [lock], [back], [unlock, 'Not sent']],
  ],
  [
    'is shown once when two presses cause the same message',
    [[alertOf('Paid'), 'Paid'], [alertOf('Paid'), 'Paid'], [ok], [alertOf('Paid'), 'Paid']],
  ],
  [
    'is cancelled at sign-out, open or queued, without blocking those of the next session',
    [
      [alertOf('Paid'), 'Paid'],
      [alertOf('Not sent'), 'Paid'],
      [leave],
      [alertOf('Late')],
      [signOut],
      [({ release }) => release('leaving')],
      [alertOf('Session ended'), 'Session ended'],
      [ok],
    ],
  ],
])('an alert %s', (_, steps) => {
  const person = aPhone()
  const seen = steps.map(([step]) => {
    step(person)
    return person.title()
  })
  expect(seen).toEqual(steps.map(([, title]) => title))
})

it('an alert opened by a button waits for those queued before, and each resolves when it is closed', async () => {
  const { showAlert, press, title } = aPhone()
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
  const { askToConfirm, onceAnswered, press } = aPhone()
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
  const { showAlert, press } = aPhone()
  void showAlert('Leave?', '', [{ text: 'Save' }, { text: 'Discard' }])
  expect(() => press()).toThrow()
})
