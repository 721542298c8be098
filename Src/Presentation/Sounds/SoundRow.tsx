import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { MusicDisplayItem } from '@/Services/Music/mapMusic'
import { soundTime } from './soundTime'

interface SoundRowProps {
  sound: MusicDisplayItem
  playState: 'no' | 'soon' | 'now'
  isChosen: boolean
  /** The sound was chosen and is being prepared. */
  isPreparing: boolean
  disabled: boolean
  onListen(): void
  onChoose(): void
}

/** One sound of a list: it can be played and chosen. */
export function SoundRow(props: SoundRowProps) {
  const { sound, playState, isChosen, isPreparing, disabled, onListen, onChoose } = props
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const { title, cover, artist, durationSec, timeFrame } = sound
  const name = title || t('sounds.untitled')
  const length = durationSec
    ? soundTime(durationSec, language, t)
    : formatDigits(timeFrame, language)
  const details = artist ? `${artist} • ${length}` : length
  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        accessibilityLabel={joinTexts(name, details)}
        aria-selected={isChosen}
        disabled={disabled}
        onPress={onChoose}
        style={({ pressed }) => [styles.sound, pressed && styles.pressed]}
      >
        <Picture
          source={cover}
          recycleKey={cover}
          style={[styles.cover, { backgroundColor: palette.base_300 }]}
        />
        <View style={styles.texts}>
          <CommonTypography fontFamily="Medium" numberOfLines={1}>
            {name}
          </CommonTypography>
          <CommonTypography variant="small" color="secondaryContent" numberOfLines={1}>
            {details}
          </CommonTypography>
        </View>
        <View style={styles.choiceIcon}>
          {isPreparing ? (
            <ActivityIndicator size={20} color={palette.primary} />
          ) : (
            <Icon
              name={isChosen ? 'checkmark-circle' : 'add-circle-outline'}
              size={24}
              color={isChosen ? palette.primary : palette.secondaryContent}
            />
          )}
        </View>
      </Pressable>
      <RoundButton
        icon={playState === 'now' ? 'pause' : 'play'}
        label={t(playState === 'now' ? 'sounds.pauseName' : 'sounds.playName', { name })}
        size={40}
        color="primary"
        background="base_300"
        busy={playState === 'soon'}
        disabled={false}
        onPress={onListen}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingRight: 16 },
  sound: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 64,
    paddingLeft: 16,
    paddingVertical: 8,
  },
  cover: { width: 48, height: 48, borderRadius: 8 },
  texts: { flex: 1, gap: 2 },
  choiceIcon: { alignItems: 'center', width: 44 },
  pressed: { opacity: 0.6 },
})
