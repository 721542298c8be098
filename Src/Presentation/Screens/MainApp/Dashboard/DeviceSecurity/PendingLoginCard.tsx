import { StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import type { PendingDeviceApproval } from '@/Services/Auth/devices'
import { Card, CardButton, Line } from './Card'
import { addressText, lastTrustedText, riskMark, timeText } from './deviceTexts'

interface PendingLoginCardProps {
  approval: PendingDeviceApproval
  focused: boolean
  busy: boolean
  onOpen(): void
  onApprove(): void
  onDeny(): void
}

export function PendingLoginCard(props: PendingLoginCardProps) {
  const { approval, focused, busy, onOpen, onApprove, onDeny } = props
  const risk = riskMark(approval)
  const lastTrusted = lastTrustedText(approval)
  return (
    <Card
      icon="key-outline"
      title={approval.deviceName || 'Unknown device'}
      highlighted={focused}
      onPress={onOpen}
      buttons={
        <>
          <CardButton
            label="Deny"
            variant="outline"
            loading={busy}
            disabled={busy}
            onPress={onDeny}
          />
          <CardButton label="Approve" disabled={busy} onPress={onApprove} />
        </>
      }
    >
      <Line text={addressText(approval.ipAddress, approval.countryCode)} />
      <View style={[styles.risk, { backgroundColor: risk.ground }]}>
        <CommonTypography variant="small" fontFamily="Medium" textStyle={{ color: risk.text }}>
          {risk.label}
        </CommonTypography>
      </View>
      {approval.riskReasons.length > 0 && <Line text={approval.riskReasons.join(' ')} />}
      {lastTrusted && <Line text={lastTrusted} />}
      <Line text={`Requested ${timeText(approval.createdAt)}`} />
      <Line text={`Expires ${timeText(approval.expiresAt)}`} />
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
