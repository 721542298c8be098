import { StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { Picture } from '@/Platform/photos/Picture'
import { Slider } from '@/Platform/touch/Slider'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { VerifiedBadge } from '@/Presentation/Components/Pictures/VerifiedBadge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { soundTime } from '@/Presentation/Sounds/soundTime'
import { useSoundPreview } from '@/Presentation/Sounds/useSoundPreview'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { compactCount } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isPausedSound, type MusicDisplayItem } from '@/Services/Music/mapMusic'
import { soundRouteCache } from '@/Services/Music/soundRouteCache'

interface SoundCardProps {
  sound: MusicDisplayItem
  usageCount: number
  onReport(): void
}

/** The details of a sound, with buttons to play, use and report it. */
export function SoundCard({ sound, usageCount, onReport }: SoundCardProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const preview = useSoundPreview(sound.audio, sound.durationSec)
  const isPaused = isPausedSound(sound)
  const canPlay = !isPaused && !!sound.audio
  const artist = sound.artist || t('sounds.unknownArtist')
  const title = sound.title || t('sounds.original')
  const { isPlaying, positionSec, durationSec } = preview
  const durationText = soundTime(durationSec, language, t)

  const createVideo = () =>
    navigation.navigate(
      'MainApp',
      {
        screen: 'CreateFeelsStack',
        params: {
          screen: 'AddPostScreen',
          params: {
            preselectedMusic: soundRouteCache.put(sound.audio, { ...sound, title, artist }),
          },
        },
      },
      { pop: true },
    )

  return (
    <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
      <View style={styles.row}>
        <View style={[styles.cover, { backgroundColor: `${palette.primary}1A` }]}>
          {sound.cover ? (
            <Picture source={sound.cover} style={StyleSheet.absoluteFill} />
          ) : (
            <Icon name="musical-notes" size={40} color={palette.primary} />
          )}
          <RoundButton
            icon={isPlaying ? 'pause' : 'play'}
            label={t(isPlaying ? 'sounds.pause' : 'sounds.play')}
            color="on_primary"
            background="primary"
            busy={preview.isPreparing}
            disabled={!canPlay}
            onPress={preview.toggle}
            style={styles.play}
          />
        </View>
        <View style={styles.texts}>
          <CommonTypography role="heading" fontFamily="Bold" numberOfLines={2}>
            {title}
          </CommonTypography>
          <View style={styles.artist}>
            <CommonTypography
              variant="semiRegular"
              color="secondaryContent"
              numberOfLines={2}
              textStyle={styles.shrinks}
            >
              {t('sounds.by', { name: artist })}
            </CommonTypography>
            {sound.owner?.is_verified && <VerifiedBadge size={14} />}
          </View>
          <CommonTypography variant="small" color="secondaryContent">
            {[
              t('sounds.videos', { count: compactCount(usageCount, language) }),
              isPlaying ? `${soundTime(positionSec, language, t)} / ${durationText}` : durationText,
            ].join('  ·  ')}
          </CommonTypography>
          {isPaused && (
            <View style={styles.paused}>
              <Icon name="pause-circle" size={14} color="#C62828" />
              <CommonTypography variant="small" fontFamily="Medium" textStyle={styles.pausedText}>
                {t('sounds.paused')}
              </CommonTypography>
            </View>
          )}
        </View>
      </View>
      <Slider
        label={t('sounds.position')}
        value={Math.min(positionSec, durationSec)}
        min={0}
        max={Math.max(durationSec, 1)}
        step={0.1}
        disabled={!canPlay || durationSec <= 0}
        onChange={preview.drag}
        onDone={preview.seek}
      />
      {preview.hasFailed && (
        <CommonTypography role="alert" variant="small" textStyle={{ color: palette.state.error }}>
          {t('sounds.notPlayed')}
        </CommonTypography>
      )}
      <View style={styles.buttons}>
        <CommonButton
          label={t(isPaused ? 'sounds.unavailable' : 'sounds.use')}
          disabled={!canPlay}
          onPress={createVideo}
          buttonStyle={styles.use}
        />
        <RoundButton
          icon="flag-outline"
          label={t('sounds.report')}
          background="base_400"
          onPress={onReport}
        />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  card: { gap: 12, margin: 16, marginBottom: 0, padding: 14, borderRadius: 18 },
  row: { flexDirection: 'row', gap: 14 },
  cover: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 112,
    height: 112,
    borderRadius: 14,
    overflow: 'hidden',
  },
  play: { position: 'absolute', right: 6, bottom: 6 },
  texts: { flex: 1, justifyContent: 'center', gap: 4 },
  artist: { flexDirection: 'row', alignItems: 'center' },
  shrinks: { flexShrink: 1 },
  paused: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 10,
    backgroundColor: '#FDECEC',
  },
  pausedText: { color: '#C62828' },
  buttons: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  use: { flex: 1 },
  faint: { opacity: 0.5 },
})
