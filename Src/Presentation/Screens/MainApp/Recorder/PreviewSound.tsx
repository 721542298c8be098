import { StyleSheet, View } from 'react-native'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { ClipSound } from './useChosenSound'

interface PreviewSoundProps {
  sound?: ClipSound
  isFetching: boolean
  onPress(): void
}

/** The sound of the clip, with a button to choose another one. */
export function PreviewSound({ sound, isFetching, onPress }: PreviewSoundProps) {
  const { t } = useTranslation()
  const title = sound ? sound.musicTitle || t('recorder.syncedMusic') : t('recorder.addMusic')
  const subtitle = sound ? sound.musicArtist || t('recorder.musicReady') : t('recorder.musicHint')
  return (
    <View style={styles.card}>
      <Icon name="musical-notes" size={22} color="#FFFFFF" />
      <View style={styles.texts}>
        <CommonTypography fontFamily="Medium" numberOfLines={1} textStyle={styles.white}>
          {title}
        </CommonTypography>
        <CommonTypography variant="small" numberOfLines={2} textStyle={styles.quiet}>
          {subtitle}
        </CommonTypography>
      </View>
      <CommonButton
        label={t(sound ? 'recorder.change' : 'recorder.sync')}
        variant="glass"
        isSmall
        loading={isFetching}
        onPress={onPress}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 14,
    paddingRight: 10,
    paddingVertical: 10,
    borderRadius: 18,
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
  },
  texts: { flex: 1 },
  white: { color: '#FFFFFF' },
  quiet: { color: 'rgba(255, 255, 255, 0.7)' },
})
