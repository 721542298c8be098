import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon } from '@/Presentation/Components/Icon'
import { RoundButton } from '@/Presentation/Components/RoundButton'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { useChosenSound } from './useChosenSound'

interface SoundPillProps {
  chosen: ReturnType<typeof useChosenSound>
  onPress(): void
}

/** The sound of the recording, over the camera's picture. */
export function SoundPill({ chosen, onPress }: SoundPillProps) {
  const { t } = useTranslation()
  const { sound, isFetching, remove } = chosen
  const title = sound ? sound.musicTitle || t('recorder.syncedMusic') : t('recorder.add')
  return (
    <View style={styles.pill}>
      <Pressable role="button" accessibilityLabel={title} onPress={onPress} style={styles.press}>
        {isFetching ? (
          <ActivityIndicator size={18} color="#FFFFFF" />
        ) : (
          <Icon name="musical-notes" size={18} color="#FFFFFF" />
        )}
        <CommonTypography fontFamily="Medium" numberOfLines={1} textStyle={styles.title}>
          {title}
        </CommonTypography>
      </Pressable>
      {sound && (
        <RoundButton icon="close" size={36} label={t('recorder.removeSound')} onPress={remove} />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    height: 44,
    paddingRight: 4,
    borderRadius: 22,
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
  press: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 1,
    gap: 8,
    height: 44,
    paddingHorizontal: 14,
  },
  title: { flexShrink: 1, color: '#FFFFFF' },
})
