import type { AuthorizedDevice } from '@/Services/Auth/devices'
import { Card, CardButton, Line } from './Card'
import { useDeviceTexts } from './deviceTexts'

interface DeviceCardProps {
  device: AuthorizedDevice
  busy: boolean
  onRemove(): void
}

export function DeviceCard({ device, busy, onRemove }: DeviceCardProps) {
  const { t, addressText, platformText, agoText } = useDeviceTexts()
  return (
    <Card
      icon="phone-portrait-outline"
      title={device.deviceName || t('devices.savedDevice')}
      buttons={
        <CardButton
          label={t(device.isCurrent ? 'devices.logOut' : 'devices.remove')}
          variant="outline"
          loading={busy}
          disabled={busy}
          onPress={onRemove}
        />
      }
    >
      <Line text={platformText(device)} />
      <Line text={t('devices.lastSeen', { time: agoText(device.lastSeenAt) })} />
      <Line text={addressText(device.ipAddress, device.lastCountryCode)} />
    </Card>
  )
}
