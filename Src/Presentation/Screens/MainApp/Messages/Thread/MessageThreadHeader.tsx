import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { resolveImageUrl } from '@/Core/Network'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { FeedAvatar } from '@/Presentation/Components/Pictures/FeedAvatar'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { presenceLine } from '@/Presentation/Messages/messageTexts'
import { ONLINE_COLOUR } from '@/Presentation/Messages/OnlineDot'
import { useLivePresence } from '@/Presentation/Messages/useMessages'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { presenceOf } from '@/Services/Messages/presence'
import type { Conversation } from '@/Services/Messages/records'

interface MessageThreadHeaderProps {
  conversation?: Conversation
  now: number
  onBack(): void
  onOpenProfile(): void
  onAudioCall(): void
  onVideoCall(): void
  onOpenMenu(): void
}

export function MessageThreadHeader(props: MessageThreadHeaderProps) {
  const { conversation, now, onBack, onOpenProfile, onAudioCall, onVideoCall, onOpenMenu } = props
  const palette = useDravikTheme()
  const { top } = useSafeAreaInsets()
  const { t, language } = useTranslation()
  const presences = useLivePresence()
  const presence = conversation ? presenceOf(conversation, presences, now) : { isOnline: false }
  const presenceText = presenceLine(presence, t, language, now)
  const fallbackName = conversation ? 'messages.unknownPeer' : 'messages.conversation'
  const name = conversation?.peerName || t(fallbackName)
  const colours = { backgroundColor: surfaceColour(palette), borderColor: palette.base_300 }
  const buttons = [
    { icon: 'call-outline', label: 'audioCall', onPress: onAudioCall },
    { icon: 'videocam-outline', label: 'videoCall', onPress: onVideoCall },
    { icon: 'information-circle-outline', label: 'options', onPress: onOpenMenu },
  ] as const
  return (
    <View style={[styles.bar, { paddingTop: top + 4 }, colours]}>
      <RoundButton icon="chevron-back" label={t('dialogs.back')} onPress={onBack} />
      <Pressable
        role="button"
        aria-label={joinTexts(name, presenceText, t('messages.opensProfile'))}
        onPress={onOpenProfile}
        style={({ pressed }) => [styles.person, pressed && styles.pressed]}
      >
        <FeedAvatar image={resolveImageUrl(conversation?.peerAvatar)} name={name} size={40} />
        <View style={styles.texts}>
          <View style={styles.line}>
            <CommonTypography
              role="heading"
              fontFamily="Bold"
              numberOfLines={1}
              textStyle={styles.shrinks}
            >
              {name}
            </CommonTypography>
            {conversation?.peerVerified && <VerifiedBadge size={15} />}
          </View>
          <View style={styles.line}>
            {presence.isOnline && <View style={styles.dot} />}
            <CommonTypography
              variant="small"
              color="secondaryContent"
              numberOfLines={2}
              textStyle={styles.shrinks}
            >
              {presenceText}
            </CommonTypography>
          </View>
        </View>
      </Pressable>
      {buttons.map(({ icon, label, onPress }) => (
        <RoundButton
          key={icon}
          icon={icon}
          label={t(`messages.${label}`)}
          size={36}
          color="primary"
          onPress={onPress}
          style={{ backgroundColor: `${palette.primary}14` }}
        />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingRight: 8,
    paddingBottom: 6,
    borderBottomWidth: 1,
  },
  person: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44 },
  texts: { flex: 1, gap: 1 },
  line: { flexDirection: 'row', alignItems: 'center' },
  shrinks: { flexShrink: 1 },
  dot: { width: 8, height: 8, marginRight: 5, borderRadius: 4, backgroundColor: ONLINE_COLOUR },
  pressed: { opacity: 0.6 },
})
