import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { resolveImageUrl } from '@/Core/Network'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { OnlineDot } from '@/Presentation/Messages/OnlineDot'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Conversation } from '@/Services/Messages/records'

interface RequestsCardProps {
  requestedCount: number
  blockedCount: number
  /** Whether the requests have been counted. Only then may the card say that there are none. */
  isCountKnown: boolean
  onPress(): void
}

/** Opens the message requests and blocked chats, and says how many there are. */
export function RequestsCard(props: RequestsCardProps) {
  const { requestedCount, blockedCount, isCountKnown, onPress } = props
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const countParams = (number: number) => ({ count: formatDigits(number, language) })
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [
        styles.card,
        { backgroundColor: `${palette.primary}14` },
        pressed && styles.pressed,
      ]}
    >
      <View style={[styles.cardMark, { backgroundColor: `${palette.primary}26` }]}>
        <Icon name="mail-unread-outline" size={20} color={palette.primary} />
      </View>
      <View style={styles.grow}>
        <CommonTypography fontFamily="Medium">{t('messages.requestsTitle')}</CommonTypography>
        <CommonTypography variant="semiRegular" color="secondaryContent">
          {requestedCount
            ? t('messages.requestCount', countParams(requestedCount))
            : blockedCount
              ? t('messages.blockedCount', countParams(blockedCount))
              : isCountKnown
                ? t('messages.noRequests')
                : // A blank keeps the height of the line.
                  '\u00A0'}
        </CommonTypography>
      </View>
      <Icon name="chevron-forward" size={18} color={palette.secondaryContent} />
    </Pressable>
  )
}

interface ActiveStripProps {
  active: Conversation[]
  /** Whether to say how many people are online: if chats have loaded or somebody is online. */
  showsCount: boolean
  onOpen(id: string): void
}

/** People from the inbox who are online now. */
export function ActiveStrip({ active, showsCount, onOpen }: ActiveStripProps) {
  const { t, language } = useTranslation()
  return (
    <View>
      <View style={styles.heading}>
        <CommonTypography role="heading" fontFamily="Bold" textStyle={styles.grow}>
          {t('messages.activeFriends')}
        </CommonTypography>
        {showsCount && (
          <CommonTypography variant="small" color="secondaryContent">
            {t('messages.onlineNow', { count: formatDigits(active.length, language) })}
          </CommonTypography>
        )}
      </View>
      <ScrollView
        horizontal
        keyboardShouldPersistTaps="handled"
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.strip}
      >
        {showsCount && active.length === 0 && (
          <CommonTypography
            variant="semiRegular"
            color="secondaryContent"
            textStyle={styles.nobody}
          >
            {t('messages.nobodyOnline')}
          </CommonTypography>
        )}
        {active.map(({ id, peerName, peerAvatar }) => {
          const name = peerName || t('messages.unknownPeer')
          return (
            <Pressable
              key={id}
              role="button"
              aria-label={name}
              onPress={() => onOpen(id)}
              style={({ pressed }) => [styles.person, pressed && styles.pressed]}
            >
              <View>
                <FeedAvatar image={resolveImageUrl(peerAvatar)} name={name} size={56} />
                <OnlineDot />
              </View>
              <CommonTypography variant="small" numberOfLines={1}>
                {name}
              </CommonTypography>
            </Pressable>
          )
        })}
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    marginTop: 12,
    padding: 12,
    borderRadius: 16,
  },
  cardMark: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 40,
    height: 40,
    borderRadius: 20,
  },
  grow: { flex: 1 },
  heading: {
    flexDirection: 'row',
    alignItems: 'baseline',
    gap: 8,
    paddingHorizontal: 16,
    paddingTop: 18,
  },
  strip: { gap: 6, minHeight: 86, paddingHorizontal: 10, paddingTop: 10 },
  nobody: { alignSelf: 'center', paddingHorizontal: 6 },
  person: { alignItems: 'center', gap: 4, width: 84 },
  pressed: { opacity: 0.6 },
})
