import { Pressable, StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { GIF_LOVE_REACT } from '@/Presentation/Assets/images'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { inDigits } from '@/Presentation/Translations/numbers'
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
  const button = (tab: InsightsTab, count: number, label: string) => (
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
        {inDigits(count, language)}
      </CommonTypography>
    </Pressable>
  )
  return (
    <View style={styles.row}>
      {button('viewers', views, t('stories.views', { count: inDigits(views, language) }))}
      {button(
        'reactions',
        reactions,
        t('stories.reactions', { count: inDigits(reactions, language) }),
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
