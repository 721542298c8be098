import { Pressable, StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { GIF_LOVE_REACT } from '@/Presentation/Assets/images'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { InsightsTab } from './StoryInsightsModal'

interface StoryCountsProps {
  views: number
  reactions: number
  onOpen(tab: InsightsTab): void
}

/** The views and reactions of a story, for its author. Pressing a count lists the people. */
export function StoryCounts({ views, reactions, onOpen }: StoryCountsProps) {
  const { t, language } = useTranslation()
  const renderButton = (tab: InsightsTab, count: number, label: string) => (
    <Pressable
      role="button"
      accessibilityLabel={label}
      onPress={() => onOpen(tab)}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      {tab === 'viewers' ? (
        <Icon name="eye-outline" size={22} color="white" />
      ) : (
        <Picture source={GIF_LOVE_REACT} fit="contain" style={styles.love} />
      )}
      <CommonTypography variant="semiRegular" fontFamily="Medium" textStyle={styles.white}>
        {formatDigits(count, language)}
      </CommonTypography>
    </Pressable>
  )
  return (
    <View style={styles.row}>
      {renderButton('viewers', views, t('stories.views', { count: formatDigits(views, language) }))}
      {renderButton(
        'reactions',
        reactions,
        t('stories.reactions', { count: formatDigits(reactions, language) }),
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 10 },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    height: 44,
    paddingHorizontal: 14,
    borderRadius: 22,
    backgroundColor: 'rgba(30, 30, 34, 0.78)',
  },
  love: { width: 26, height: 26 },
  white: { color: 'white' },
  pressed: { opacity: 0.6 },
})
