import { StyleSheet, View } from 'react-native'
import { Badge, type Tone } from '@/Presentation/Components/Cards/Badge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { translateServerText } from '@/Presentation/Translations/serverSentences'
import { useTranslation } from '@/Presentation/Translations/translator'

const TONES = {
  PENDING: 'warning',
  CONFIRMING: 'warning',
  APPROVED: 'good',
  PAID: 'good',
  DECLINED: 'bad',
  REJECTED: 'bad',
  CANCELLED: 'quiet',
} satisfies Record<string, Tone>

type Status = keyof typeof TONES

const isKnownStatus = (status: string): status is Status => status in TONES

interface RequestRowProps {
  title: string
  lines: (string | undefined)[]
  status?: string
  note?: string
  /** The request was refused or cancelled: the note is shown in red. */
  isRefused?: boolean
}

/** A recharge or withdrawal with its status. */
export function RequestRow({ title, lines, status = '', note, isRefused }: RequestRowProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  return (
    <View style={[styles.row, { borderColor: palette.base_300 }]}>
      <View style={styles.texts}>
        <CommonTypography fontFamily="Medium">{title}</CommonTypography>
        {lines.filter(Boolean).map((line) => (
          <CommonTypography key={line} variant="small" color="secondaryContent">
            {line}
          </CommonTypography>
        ))}
        {note && (
          <CommonTypography variant="small" color={isRefused ? 'errorText' : 'secondaryContent'}>
            {translateServerText(note, language)}
          </CommonTypography>
        )}
      </View>
      {status && (
        <Badge
          text={isKnownStatus(status) ? t(`wallet.status.${status}`) : status}
          tone={isKnownStatus(status) ? TONES[status] : 'warning'}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 12,
    padding: 12,
    borderWidth: 1,
    borderRadius: 12,
  },
  texts: { flex: 1, gap: 3 },
})
