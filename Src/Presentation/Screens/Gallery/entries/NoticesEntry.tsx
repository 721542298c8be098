import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import {
  createChannel,
  launchNotice,
  onNoticePress,
  removeNotice,
  showNotice,
} from '@/Platform/notices/notices'
import { getFcmToken, launchPush, onPush, onPushOpened } from '@/Platform/notices/push'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { Example } from './Example'

const upload = {
  id: 'upload-1',
  title: 'Monsoon in Sylhet',
  data: { type: 'UPLOAD', task: '1' },
  channel: 'uploads',
  alertOnce: true,
}

export function NoticesEntry() {
  const [log, setLog] = useState<string[]>([])

  useEffect(() => {
    const logRecord = (event: string) => (record: object | null) => {
      if (record) setLog((lines) => [...lines, `${event} ${JSON.stringify(record)}`])
    }
    void createChannel({
      id: 'uploads',
      name: 'Uploads',
      importance: 'high',
      vibration: false,
      lights: false,
    })
    void launchNotice().then(logRecord('Started by the notice'))
    void launchPush().then(logRecord('Started by the message'))
    const unsubscribers = [
      onNoticePress(logRecord('Pressed')),
      onPush(logRecord('Arrived')),
      onPushOpened(logRecord('Opened')),
    ]
    return () => {
      for (const unsubscribe of unsubscribers) unsubscribe()
    }
  }, [])

  const actions: Record<string, () => Promise<unknown>> = {
    'Start an upload': () =>
      showNotice({
        ...upload,
        body: 'Uploading',
        progress: 0.4,
        ongoing: true,
        keepsAppRunning: true,
      }),
    'End the upload': () => showNotice({ ...upload, body: 'Posted' }),
    'Remove the notice': () => removeNotice(upload.id),
    'Address of this phone': getFcmToken,
  }
  return (
    <View testID="notices" style={styles.tools}>
      {Object.entries(actions).map(([label, action]) => (
        <CommonButton
          key={label}
          label={label}
          onPress={async () => {
            const result = await action()
            setLog((lines) => [...lines, `${label}: ${result}`])
          }}
        />
      ))}
      <Example name="What happened">
        <CommonTypography testID="notices-log">{log.join('\n') || '–'}</CommonTypography>
      </Example>
    </View>
  )
}

const styles = StyleSheet.create({ tools: { gap: 8 } })
