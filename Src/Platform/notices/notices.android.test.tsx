import system, { EventType } from 'react-native-notify-kit'
import { handleNoticesInBackground, onNoticePress, type ShownNotice, showNotice } from './notices'

const display = jest.mocked(system.displayNotification)

const upload = {
  id: 'upload-1',
  title: 'Monsoon',
  body: 'Uploading',
  data: { task: '1' },
  channel: 'uploads',
  progress: 0.4,
  keepsAppRunning: true,
}

test('an upload keeps the app awake, and its press comes back as the same notice', async () => {
  expect(await showNotice(upload)).toBe(true)
  const shown = display.mock.lastCall?.[0]
  expect(shown?.android).toMatchObject({
    asForegroundService: true,
    ongoing: true,
    progress: { max: 100, current: 40 },
  })

  const alone: ShownNotice[] = []
  const onScreen: ShownNotice[] = []
  handleNoticesInBackground(async (notice) => {
    alone.push(notice)
  })
  const inBackground = jest.mocked(system.onBackgroundEvent).mock.lastCall?.[0]
  const press = { type: EventType.PRESS, detail: { notification: shown } }
  await inBackground?.(press)
  const end = onNoticePress((notice) => onScreen.push(notice))
  await inBackground?.(press)
  await inBackground?.({ ...press, type: EventType.DISMISSED })
  end()
  expect([alone, onScreen]).toEqual([[upload], [upload]])

  await showNotice({ ...upload, body: 'Posted', progress: undefined, keepsAppRunning: false })
  expect(system.stopForegroundService).toHaveBeenCalled()
  expect(display.mock.lastCall?.[0]).toMatchObject({ id: 'upload-1', body: 'Posted' })
})

test('a notice that the system refuses fails no upload', async () => {
  display.mockRejectedValueOnce(new Error('no such channel'))
  jest.spyOn(console, 'warn').mockImplementationOnce(() => {})
  expect(await showNotice(upload)).toBe(false)
})
