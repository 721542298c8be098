import { StyleSheet, View } from 'react-native'
import { Badge } from '@/Presentation/Components/Cards/Badge'
import { Card } from '@/Presentation/Components/Cards/Card'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { SupportTicket } from '@/Services/Support/tickets'
import { ticketDay } from './ticketDay'
import { getStatusStyle, getTopicStyle, pickColour } from './ticketStyles'

interface TicketCardProps {
  ticket: SupportTicket
  onPress(): void
}

export function TicketCard({ ticket, onPress }: TicketCardProps) {
  const { t, language } = useTranslation()
  const palette = useDravikTheme()
  const { description, createdAt, notes } = ticket
  return (
    <Card onPress={onPress} style={styles.card}>
      <View style={styles.badges}>
        <TopicBadge tag={ticket.tag} />
        <StatusBadge status={ticket.status} />
      </View>
      <CommonTypography numberOfLines={2} textStyle={styles.text}>
        {description}
      </CommonTypography>
      <View style={styles.facts}>
        <CommonTypography variant="small" color="secondaryContent">
          {ticketDay(createdAt, language)}
        </CommonTypography>
        {notes.length > 0 && (
          <View style={styles.replies}>
            <Icon name="chatbubble-outline" size={14} color={palette.secondaryContent} />
            <CommonTypography variant="small" color="secondaryContent">
              {formatDigits(t('support.replies', { count: notes.length }), language)}
            </CommonTypography>
          </View>
        )}
      </View>
    </Card>
  )
}

export function TopicBadge({ tag }: { tag: string }) {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const topicStyle = getTopicStyle(tag)
  const text = topicStyle.label ? t(topicStyle.label) : tag
  return <Badge text={text} icon={topicStyle.icon} colour={pickColour(topicStyle, palette)} />
}

function StatusBadge({ status }: { status: string }) {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const statusStyle = getStatusStyle(status)
  return (
    <Badge
      text={statusStyle.label ? t(statusStyle.label) : status}
      colour={pickColour(statusStyle, palette)}
    />
  )
}

const styles = StyleSheet.create({
  card: { marginHorizontal: 16, marginTop: 12 },
  badges: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: 8 },
  text: { lineHeight: 22 },
  facts: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  replies: { flexDirection: 'row', alignItems: 'center', gap: 5 },
})
