import type { AuthorizedDevice } from '@/Services/Auth/devices'
import { Card, CardButton, Line } from './Card'
import { addressText, platformText, timeText } from './deviceTexts'

interface DeviceCardProps {
  device: AuthorizedDevice
  busy: boolean
  onRemove(): void
}

export function DeviceCard({ device, busy, onRemove }: DeviceCardProps) {
  return (
    <Card
      icon="phone-portrait-outline"
      title={device.deviceName || 'Saved device'}
      buttons={
        <CardButton
          label={device.isCurrent ? 'Logout' : 'Remove device'}
          variant="outline"
          loading={busy}
          disabled={busy}
          onPress={onRemove}
        />
      }
    >
      <Line text={platformText(device)} />
      <Line text={`Last seen ${timeText(device.lastSeenAt)}`} />
      <Line text={addressText(device.ipAddress, device.lastCountryCode)} />
    </Card>
  )
}
