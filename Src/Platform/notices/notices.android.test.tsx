import { AppRegistry, DeviceEventEmitter, NativeModules } from 'react-native'
import { EventType, type Notification } from 'react-native-notify-kit'
import {
  createChannel,
  handleNoticesInBackground,
  launchNotice,
  onNoticePress,
  removeNotice,
  type ShownNotice,
  showNotice,
} from './notices'

const system = NativeModules.NotifeeApiModule
const display = jest.spyOn(system, 'displayNotification')
const lastShown = () => display.mock.lastCall?.[0] as Notification

const PRESSED = 'app.notifee.notification-event'
const pressOn = (notification: Notification) => ({
  type: EventType.PRESS,
  detail: { notification },
})

const upload = {
  id: 'upload-1',
  title: 'Monsoon',
  body: 'Uploading',
  data: { task: '1' },
  channel: 'uploads',
  progress: 0.4,
  keepsAppRunning: true,
}

test('the notification of an upload keeps the app running, and a press on it returns its data', async () => {
  const end = jest.spyOn(system, 'stopForegroundService')
  expect(await showNotice(upload)).toBe(true)
  const shown = lastShown()
  expect(shown.android).toMatchObject({
    asForegroundService: true,
    ongoing: true,
    progress: { max: 100, current: 40 },
  })

  const inBackground: ShownNotice[] = []
  const inForeground: ShownNotice[] = []
  handleNoticesInBackground(async (notice) => {
    inBackground.push(notice)
  })
  const startTask = (event: object) => AppRegistry.startHeadlessTask(1, PRESSED, event)
  startTask(pressOn(shown))
  const unsubscribe = onNoticePress((notice) => inForeground.push(notice))
  startTask(pressOn(shown))
  startTask({ ...pressOn(shown), type: EventType.DISMISSED })
  unsubscribe()
  expect([inBackground, inForeground]).toEqual([[upload], [upload]])

  await showNotice({ ...upload, body: 'Posted', progress: undefined, keepsAppRunning: false })
  expect(end).toHaveBeenCalled()
  expect(lastShown()).toMatchObject({ id: 'upload-1', body: 'Posted' })
  // If Android starts the background task after the upload has ended, the task finishes at once.
  const finish = jest.spyOn(NativeModules.HeadlessJsTaskSupport, 'notifyTaskFinished')
  const late = 'app.notifee.foreground-service-headless-task'
  AppRegistry.startHeadlessTask(2, late, { notification: shown })
  await new Promise(process.nextTick)
  expect(finish).toHaveBeenCalledWith(2)
})

test.each([
  ['a push message', 'high' as const, {}],
  ['one without a text', 'high' as const, { body: '' }],
  ['an upload', 'low' as const, { progress: 0.4, keepsAppRunning: true, alertOnce: true }],
  [
    'an upload at its end',
    'low' as const,
    { progress: 'busy' as const, ongoing: true, removeOnPress: false },
  ],
])('the package accepts a notification: %s', async (_, importance, options) => {
  const loudness = { importance, vibration: false, lights: false }
  const channel = jest.spyOn(system, 'createChannel')
  expect(await createChannel({ id: 'default', name: 'All', ...loudness })).toBe(true)
  const [created] = channel.mock.lastCall as [{ sound?: string }]
  expect(created.sound).toBe(importance === 'high' ? 'default' : undefined)
  const message = { id: 'one', title: 'Nabila', body: 'Hello', data: {}, channel: 'default' }
  expect(await showNotice({ ...message, ...options })).toBe(true)
  await removeNotice('one')
})

test('the oldest of many notifications is removed for a new one, even a push message shown by Android', async () => {
  const shown = Array.from({ length: 17 }, (_, i) => ({
    id: `like-${i}`,
    date: `${1000 - i}`,
    notification: {},
  }))
  const push = { id: '0', date: '500', notification: { android: { tag: 'push-7' } } }
  const running = { id: 'running', date: '1', notification: { android: { ongoing: true } } }
  // Android's summary of grouped notifications, which no app can remove.
  const heading = {
    id: '2147483647',
    date: '2',
    notification: { android: { tag: 'ranker_group' } },
  }
  const all = [running, heading, push, ...shown]
  jest.spyOn(system, 'getDisplayedNotifications').mockResolvedValue(all)
  const cancel = jest.spyOn(system, 'cancelAllNotificationsWithIds')
  const message = { title: 'Nabila', body: 'Hello', data: {}, channel: 'default' }
  await showNotice({ ...message, id: 'like-3' })
  expect(cancel).not.toHaveBeenCalled()
  await showNotice({ ...message, id: 'message-1' })
  expect(cancel.mock.calls).toEqual([[['0'], expect.anything(), 'push-7']])
})

test('a notification that Android refuses does not make an upload fail', async () => {
  display.mockRejectedValueOnce(new Error('no such channel'))
  jest.spyOn(console, 'warn').mockImplementationOnce(() => {})
  expect(await showNotice(upload)).toBe(false)
})

test('a press that starts the app is reported once, with its texts unescaped', async () => {
  const notice = { ...upload, id: 'message-1', title: 'a < b & c', keepsAppRunning: false }
  await showNotice(notice)
  const shown = lastShown()
  expect(shown.title).toBe('a &lt; b &amp; c')

  jest
    .spyOn(system, 'getInitialNotification')
    .mockResolvedValueOnce({ notification: shown, pressAction: { id: 'default' } })
  const pressed: ShownNotice[] = []
  const unsubscribe = onNoticePress((pressedNotice) => pressed.push(pressedNotice))
  expect(await launchNotice()).toEqual(notice)
  DeviceEventEmitter.emit(PRESSED, pressOn(shown))
  unsubscribe()
  expect(pressed).toEqual([])
})
