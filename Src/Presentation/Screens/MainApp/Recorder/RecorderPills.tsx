import { Pressable, StyleSheet, View } from 'react-native'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { getFeelsFilterPreset } from '@/Services/Dodar/look'

interface RecorderPillsProps {
  filterKey: string
  speed: number
  countdown?: number
}

/** Shows the chosen filter, speed and countdown. */
export function RecorderPills({ filterKey, speed, countdown = 0 }: RecorderPillsProps) {
  const { t, language } = useTranslation()
  const formatNumber = (value: number) => formatDigits(value, language)
  const filter = t(`recorder.filterNames.${getFeelsFilterPreset(filterKey).key}`)
  return (
    <View style={styles.pills}>
      <Pill icon="sparkles" text={filter} />
      {speed !== 1 && (
        <Pill icon="speedometer" text={t('recorder.speedNow', { speed: formatNumber(speed) })} />
      )}
      {countdown > 0 && (
        <Pill icon="timer" text={t('recorder.timerNow', { count: formatNumber(countdown) })} />
      )}
    </View>
  )
}

/** Shown without microphone permission: videos are recorded without sound. */
export function SilentPill({ onAllow }: { onAllow(): void }) {
  const { t } = useTranslation()
  return (
    <Pressable role="button" onPress={onAllow} hitSlop={10} style={styles.pressable}>
      <Pill icon="mic-off" text={t('recorder.silent')} />
    </Pressable>
  )
}

const Pill = ({ icon, text }: { icon: IconName; text: string }) => (
  <View style={styles.pill}>
    <Icon name={icon} size={14} color="#FFFFFF" />
    <CommonTypography variant="small" fontFamily="Medium" textStyle={styles.text}>
      {text}
    </CommonTypography>
  </View>
)

const styles = StyleSheet.create({
  pills: { alignItems: 'flex-start', gap: 6, pointerEvents: 'none' },
  pressable: { alignSelf: 'flex-start' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 14,
    backgroundColor: 'rgba(0, 0, 0, 0.45)',
  },
  text: { color: '#FFFFFF' },
})
