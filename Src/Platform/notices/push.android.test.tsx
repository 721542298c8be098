import { getInitialNotification, onNotificationOpenedApp } from '@react-native-firebase/messaging'
import { launchPush, onPushOpened } from './push'

jest.mock('@react-native-firebase/app', () => ({ getApps: () => [{}] }))
jest.mock('@react-native-firebase/messaging', () => ({
  getMessaging: () => ({}),
  getInitialNotification: jest.fn(async () => null),
  onNotificationOpenedApp: jest.fn(),
}))

const message = (messageId: string) => ({ messageId, data: { post_id: messageId } }) as never
const initial = jest.mocked(getInitialNotification)

test('each press on a push message is reported once, even if the package reports it twice', async () => {
  const opened: unknown[] = []
  onPushOpened(({ data }) => opened.push(data.post_id))
  const press = (id: string) => jest.mocked(onNotificationOpenedApp).mock.lastCall?.[1](message(id))

  // This press has started the app: the package reports it as a press and as the launch.
  initial.mockResolvedValueOnce(message('1'))
  expect((await launchPush())?.data).toEqual({ post_id: '1' })
  press('1')
  expect(opened).toEqual([])

  // When message 3 opens a new window, the package first returns message 2 once more.
  press('2')
  initial.mockResolvedValueOnce(message('2')).mockResolvedValueOnce(message('3'))
  expect((await launchPush())?.data).toEqual({ post_id: '3' })
  expect(opened).toEqual(['2'])
})
