import { StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import type { PendingDeviceApproval } from '@/Services/Auth/devices'
import { Card, CardButton, TextLine } from './Card'
import { riskColours, useDeviceTexts } from './deviceTexts'

interface PendingLoginCardProps {
  approval: PendingDeviceApproval
  highlighted: boolean
  busy: boolean
  onOpen(): void
  onApprove(): void
  onDeny(): void
}

export function PendingLoginCard(props: PendingLoginCardProps) {
  const { approval, highlighted, busy, onOpen, onApprove, onDeny } = props
  const { t, ...texts } = useDeviceTexts()
  const riskColour = riskColours(approval)
  const lastTrusted = texts.lastTrustedText(approval)
  const reasons = texts.reasonsText(approval)
  return (
    <Card
      icon="key-outline"
      title={approval.deviceName || t('devices.unknownDevice')}
      highlighted={highlighted}
      onPress={onOpen}
      buttons={
        <>
          <CardButton
            label={t('devices.deny')}
            variant="outline"
            loading={busy}
            disabled={busy}
            onPress={onDeny}
          />
          <CardButton label={t('devices.approve')} disabled={busy} onPress={onApprove} />
        </>
      }
    >
      <TextLine text={texts.addressText(approval.ipAddress, approval.countryCode)} />
      <View style={[styles.risk, { backgroundColor: riskColour.background }]}>
        <CommonTypography
          variant="small"
          fontFamily="Medium"
          textStyle={{ color: riskColour.text }}
        >
          {texts.riskText(approval)}
        </CommonTypography>
      </View>
      {reasons !== '' && <TextLine text={reasons} />}
      {lastTrusted && <TextLine text={lastTrusted} />}
      <TextLine text={t('devices.requested', { time: texts.timeText(approval.createdAt) })} />
      <TextLine text={t('devices.expires', { time: texts.timeText(approval.expiresAt) })} />
    </Card>
  )
}

const styles = StyleSheet.create({
  risk: {
    alignSelf: 'flex-start',
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 12,
    marginVertical: 4,
  },
})
