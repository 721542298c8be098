import type { AuthorizedDevice } from '@/Services/Auth/devices'
import { Card, CardButton, TextLine } from './Card'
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
      <TextLine text={platformText(device)} />
      <TextLine text={t('devices.lastSeen', { time: agoText(device.lastSeenAt) })} />
      <TextLine text={addressText(device.ipAddress, device.lastCountryCode)} />
    </Card>
  )
}
