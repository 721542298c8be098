import { useIsFocused } from '@react-navigation/native'
import { useEffect, useEffectEvent, useState } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { type FeelsClipParams, useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { showAlert } from '@/Platform/dialogs/alert'
import { StatusBar } from '@/Platform/look/StatusBar'
import { Video } from '@/Platform/players/Video'
import { trimVideo } from '@/Platform/videos/trimVideo'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { SoundSheet } from '@/Presentation/Sounds/SoundSheet'
import { DTheme } from '@/Presentation/Theme/palettes'
import { PaletteContext } from '@/Presentation/Theme/theme'
import { formatDigits, formatDuration } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { storeClip, updateStoredClip } from '@/Services/Dodar/keptClip'
import {
  LARGE_VIDEO_SIZE,
  shouldAvoidUnsafeLocalVideoPreview,
  shouldSkipClientVideoCompression,
} from '@/Services/Uploads/largeVideos'
import { LookLayers } from './LookLayers'
import { PreviewLoading } from './PreviewLoading'
import { PreviewSound } from './PreviewSound'
import { RecorderPills } from './RecorderPills'
import { MAX_SEC } from './recorderSettings'
import { isSameSound, useChosenSound } from './useChosenSound'
import { useConfirmCloseClip } from './useConfirmCloseClip'
import { usePreview } from './usePreview'

const LOW_MEMORY_BYTES = 512 * 1024 ** 2
/** How far to buffer ahead: less for larger files, to save memory. */
const BUFFERS = [
  { from: LOW_MEMORY_BYTES, aheadSec: 1.2 },
  { from: LARGE_VIDEO_SIZE, aheadSec: 2.5 },
  { from: 0, aheadSec: 5 },
]

export function PreviewFeelsScreen() {
  const clip = useRouteParams<'PreviewFeelsScreen'>()
  return clip ? <PreviewFeels initialClip={clip} /> : null
}

/** Previews the clip, which can be trimmed and given a sound here. */
function PreviewFeels({ initialClip }: { initialClip: FeelsClipParams }) {
  const { t, language } = useTranslation()
  const actor = useActor()
  const navigation = useAppNavigation()
  const { top, bottom } = useSafeAreaInsets()
  const isFocused = useIsFocused()
  const [clip, setClip] = useState(initialClip)
  const [durationSec, setDuration] = useState(initialClip.durationSec ?? 0)
  const [isTrimming, setTrimming] = useState(false)
  const [showsSounds, setShowsSounds] = useState(false)
  const soundChoice = useChosenSound(
    () => void showAlert(t('recorder.musicFailedTitle'), t('recorder.musicFailed')),
    initialClip,
  )
  const { sound } = soundChoice
  const confirmClose = useConfirmCloseClip(initialClip, clip)
  const isRecording = initialClip.importSource === 'camera'

  const { path, fileSize = 0, videoSpeed, effectConfig } = clip
  const canPlay = !shouldAvoidUnsafeLocalVideoPreview(fileSize)
  const isLarge = shouldSkipClientVideoCompression(fileSize)
  const preview = usePreview({
    path,
    audio: sound?.currentAudio,
    isInterrupted: isTrimming || showsSounds,
    loops: !isLarge,
  })
  const isTooLong = durationSec > MAX_SEC
  const limitText = formatDigits(formatDuration(MAX_SEC), language)
  const durationText = formatDigits(formatDuration(durationSec), language)

  // `storeClip` moves the recording's file: the player must not open the file before that.
  const [isKept, setKept] = useState(!isRecording)
  const keepRecording = useEffectEvent(async () => {
    if (isKept) return
    setClip(await storeClip(initialClip, actor))
    setKept(true)
  })
  useEffect(() => {
    void keepRecording()
  }, [])

  const keepSound = useEffectEvent((newSound: Partial<FeelsClipParams>) =>
    updateStoredClip(newSound, actor),
  )
  useEffect(() => {
    if (isKept && isRecording && sound) keepSound(sound)
  }, [isKept, isRecording, sound])

  const trim = async () => {
    setTrimming(true)
    try {
      const options = { title: t('recorder.trimTitle'), minSec: 1, maxSec: MAX_SEC }
      const trimmedVideo = await trimVideo(path, options)
      if (!trimmedVideo) return
      const trimmedClip = {
        ...clip,
        path: trimmedVideo.address,
        fileSize: undefined,
        fileName: undefined,
      }
      setDuration(trimmedVideo.durationSec)
      setClip(isRecording ? await storeClip({ ...trimmedClip, ...sound }, actor) : trimmedClip)
    } catch (error) {
      console.warn('A recording was not cut', error)
      void showAlert(t('recorder.trimFailed'), t('recorder.trimFailedMessage'))
    } finally {
      setTrimming(false)
    }
  }
  const openCaption = () => {
    if (isTooLong) {
      return void showAlert(
        t('recorder.tooLongTitle'),
        t('recorder.tooLongToPost', { limit: limitText }),
      )
    }
    navigation.navigate('CaptionFeelsScreen', { ...clip, ...sound, durationSec })
  }
  const isReady = isKept && (!canPlay || preview.isLoaded)

  return (
    <View testID="PreviewFeelsScreen" style={styles.screen}>
      {isFocused && <StatusBar icons="light" />}
      <PaletteContext value={DTheme.dark}>
        {canPlay ? (
          <Pressable
            role="button"
            accessibilityLabel={t(preview.isPlaying ? 'recorder.pause' : 'recorder.play')}
            onPress={preview.toggle}
            style={StyleSheet.absoluteFill}
          >
            <Video
              ref={preview.video}
              source={isKept ? path : null}
              paused={!preview.isPlaying}
              muted={Boolean(sound)}
              rate={videoSpeed}
              fit="cover"
              buffer={{
                aheadSec: BUFFERS.find(({ from }) => fileSize >= from)?.aheadSec ?? 5,
                startSec: 0.05,
              }}
              onLoad={(video) => {
                if (video.durationSec > 0) setDuration(video.durationSec)
                preview.onLoad()
              }}
              onEnd={preview.onEnd}
              onError={preview.onError}
              style={StyleSheet.absoluteFill}
            />
            <LookLayers look={effectConfig} />
            <View style={[StyleSheet.absoluteFill, styles.middle]}>
              {preview.hasFailed ? (
                <SpokenText textStyle={styles.notice}>{t('recorder.notPlayed')}</SpokenText>
              ) : !preview.isLoaded ? (
                <PreviewLoading
                  isFromGallery={initialClip.importSource === 'gallery'}
                  isLarge={fileSize >= LOW_MEMORY_BYTES}
                />
              ) : preview.isAwaitingSound ? (
                <ActivityIndicator size="large" color="#FFFFFF" />
              ) : (
                !preview.isPlaying && !isTrimming && <Icon name="play" size={84} color="#FFFFFF" />
              )}
            </View>
          </Pressable>
        ) : (
          <View style={[StyleSheet.absoluteFill, styles.middle]}>
            <Icon name="videocam" size={42} color="#FFFFFF" />
            <CommonTypography fontFamily="Bold" textStyle={styles.white}>
              {t('recorder.largeTitle')}
            </CommonTypography>
            <CommonTypography variant="semiRegular" textStyle={styles.notice}>
              {t('recorder.large')}
            </CommonTypography>
          </View>
        )}

        <View style={[styles.top, { top: top + 8 }]}>
          <RoundButton
            icon="chevron-back"
            label={t('dialogs.back')}
            size={48}
            onPress={confirmClose}
          />
          {durationSec > 0 && (
            <View style={[styles.badge, isTooLong && styles.tooLong]}>
              <Icon name="time-outline" size={16} color="#FFFFFF" />
              <CommonTypography variant="semiRegular" fontFamily="Medium" textStyle={styles.white}>
                {isTooLong
                  ? t('recorder.overLimit', { length: durationText, limit: limitText })
                  : durationText}
              </CommonTypography>
            </View>
          )}
        </View>
        <View style={[styles.pills, { top: top + 64 }]}>
          <RecorderPills filterKey={effectConfig.filterKey} speed={videoSpeed} />
        </View>

        <View style={[styles.bottom, { paddingBottom: bottom + 16 }]}>
          <CommonButton
            label={
              isTooLong
                ? t('recorder.trimTo', { limit: limitText })
                : durationSec > 0
                  ? t('recorder.trimLength', { length: durationText })
                  : t('recorder.trim')
            }
            leftIcon={<Icon name="cut-outline" size={18} color="#FFFFFF" />}
            disabled={!preview.isLoaded || isTrimming}
            isSmall
            variant="glass"
            buttonStyle={styles.trim}
            onPress={trim}
          />
          <PreviewSound
            sound={sound}
            isFetching={soundChoice.isFetching}
            onPress={() => setShowsSounds(true)}
          />
          <View style={styles.ways}>
            <CommonButton
              label={t('recorder.retake')}
              variant="glass"
              buttonStyle={styles.way}
              onPress={confirmClose}
            />
            <CommonButton
              label={t('recorder.next')}
              disabled={!isReady || isTrimming || soundChoice.isFetching}
              buttonStyle={styles.way}
              onPress={openCaption}
            />
          </View>
        </View>
        {isTrimming && (
          <View style={[StyleSheet.absoluteFill, styles.veil]}>
            <ActivityIndicator size="large" color="#FFFFFF" />
            <SpokenText fontFamily="Medium" textStyle={styles.white}>
              {t('recorder.trimming')}
            </SpokenText>
          </View>
        )}
      </PaletteContext>
      <SoundSheet
        visible={showsSounds}
        onClose={() => setShowsSounds(false)}
        isChosen={(item) => isSameSound(sound, item)}
        onChoose={soundChoice.choose}
        heights={['55%', '90%']}
        pageSize={50}
        volume={0.6}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: '#000000' },
  middle: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    padding: 32,
    pointerEvents: 'none',
  },
  veil: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
  },
  white: { color: '#FFFFFF' },
  notice: { color: '#FFFFFF', textAlign: 'center', lineHeight: 22 },
  top: {
    position: 'absolute',
    left: 8,
    right: 16,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 16,
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
  tooLong: { backgroundColor: '#D92D20' },
  pills: { position: 'absolute', left: 16 },
  bottom: { position: 'absolute', left: 16, right: 16, bottom: 0, gap: 12 },
  trim: { alignSelf: 'flex-end' },
  ways: { flexDirection: 'row', gap: 12 },
  way: { flex: 1 },
})
