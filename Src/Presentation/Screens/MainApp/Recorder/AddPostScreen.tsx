import { useFocusEffect, useIsFocused } from '@react-navigation/native'
import { useCallback, useEffect, useEffectEvent, useReducer, useRef, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useSharedValue } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { lastTab } from '@/Core/Navigation/lastTab'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import type { CameraHandle } from '@/Platform/camera/Camera.types'
import { showToast } from '@/Platform/dialogs/toast'
import { StatusBar } from '@/Platform/look/StatusBar'
import type { PlatformError } from '@/Platform/phone/error'
import type { PickedMedia } from '@/Platform/photos/mediaPicker.types'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { requestAccess, useCameras } from '@/Presentation/Hooks/useCameras'
import { useCloseOnBack } from '@/Presentation/Hooks/useCloseOnBack'
import { useIsForeground } from '@/Presentation/Hooks/useIsForeground'
import { PermissionGate } from '@/Presentation/Profile/PermissionGate'
import { SoundPill } from '@/Presentation/Sounds/SoundPill'
import { SoundSheet } from '@/Presentation/Sounds/SoundSheet'
import { DTheme } from '@/Presentation/Theme/palettes'
import { PaletteContext } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { removeStoredCaption } from '@/Services/Dodar/keptClip'
import { type FilterKey, filterEffect } from '@/Services/Dodar/look'
import type { MusicDisplayItem } from '@/Services/Music/mapMusic'
import { soundRouteCache } from '@/Services/Music/soundRouteCache'
import { CameraView } from './CameraView'
import { CaptureButton } from './CaptureButton'
import { FiltersPanel } from './FiltersPanel'
import { GalleryRail } from './GalleryRail'
import { type ImportedVideo, importVideo, VideoLimitError } from './importVideo'
import { LengthChips } from './LengthChips'
import { CameraNotice, NoCamera } from './NoCamera'
import { RecorderControls } from './RecorderControls'
import { RecorderPills, SilentPill } from './RecorderPills'
import { cycleSetting, DEFAULT_SETTINGS, LENGTHS } from './recorderSettings'
import { isCameraBusy } from './recording'
import { isSameSound, toClipSound, useChosenSound } from './useChosenSound'
import { useOfferKeptClip } from './useOfferKeptClip'
import { useRecording } from './useRecording'

/** Records a short video, or takes one from the gallery. */
export function AddPostScreen() {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const closeRecorder = () => navigation.navigate(lastTab())
  return (
    <PermissionGate
      permission="can_create_posts"
      name="AddPostScreen"
      title={t('recorder.caption.title')}
      onBack={closeRecorder}
    >
      <Recorder onLeave={closeRecorder} />
    </PermissionGate>
  )
}

function Recorder({ onLeave: closeRecorder }: { onLeave(): void }) {
  const { t, language } = useTranslation()
  const actor = useActor()
  const navigation = useAppNavigation()
  const { top, bottom } = useSafeAreaInsets()
  const isFocused = useIsFocused()
  const isInFront = useIsForeground() && isFocused
  const { preselectedMusic, ...contest } = useRouteParams<'AddPostScreen'>() ?? {}

  const [hasBeenSeen, setSeen] = useState(false)
  if (isFocused && !hasBeenSeen) setSeen(true)
  const { isAllowed, cameras, hasMicrophone, ask: requestPermission } = useCameras(hasBeenSeen)
  const [side, setSide] = useState<'back' | 'front'>('back')
  const camera = cameras?.find((item) => item.side === side) ?? cameras?.[0]
  const cameraRef = useRef<CameraHandle>(null)
  const [readyId, setReadyId] = useState<string>()
  const [hasStarted, setStarted] = useState(false)
  const [problem, setProblem] = useState<PlatformError>()
  const [retryCount, setRetryCount] = useState(0)
  const zoom = useSharedValue(1)
  const neutralZoom = camera?.neutralZoom ?? 1
  // biome-ignore lint/correctness/useExhaustiveDependencies: resets the zoom for each camera
  useEffect(() => {
    zoom.value = neutralZoom
  }, [camera?.id, neutralZoom, zoom])

  const [settings, cycle] = useReducer(cycleSetting, DEFAULT_SETTINGS)
  const [maxDurationSeconds, setMaxDurationSeconds] = useState<number>(LENGTHS[0])
  const [filterKey, setFilterKey] = useState<FilterKey>('original')
  const [showsFilters, setShowsFilters] = useState(false)
  const [showsSounds, setShowsSounds] = useState(false)
  useCloseOnBack(true, closeRecorder)
  useCloseOnBack(showsFilters, () => setShowsFilters(false))

  const soundChoice = useChosenSound(() =>
    showToast({ title: t('recorder.soundFailed'), preset: 'error' }),
  )
  const { choose, sound } = soundChoice
  const takePreselected = useEffectEvent(async (music: MusicDisplayItem) => {
    if (!isSameSound(sound, music)) await choose(music)
    navigation.setParams({ preselectedMusic: undefined })
  })
  useEffect(() => {
    const music = soundRouteCache.get(preselectedMusic)
    if (music?.audio) void takePreselected(music)
  }, [preselectedMusic])

  const openPreview = (video: ImportedVideo, importSource: 'camera' | 'gallery') => {
    removeStoredCaption(actor)
    navigation.push('PreparingFeelsScreen', {
      ...video,
      ...sound,
      ...contest,
      importSource,
      videoSpeed: settings.speed,
      effectConfig: filterEffect(filterKey),
    })
  }

  const isActive = isInFront && isAllowed === true
  const isReady = isActive && readyId !== undefined && readyId === camera?.id
  // Wait for a chosen sound: its arrival turns the microphone off, which would end a recording.
  const canRecord = isReady && !soundChoice.isFetching
  const recording = useRecording({
    camera: cameraRef,
    isInFront: isActive,
    canRecord,
    flash: settings.flash && camera?.flash === true,
    countdownSeconds: settings.countdown,
    maxDurationSeconds,
    audio: sound?.currentAudio,
    onMediaCaptured: ({ address, durationSec, width, height }) =>
      openPreview(
        { path: address, durationSec: durationSec || undefined, width, height },
        'camera',
      ),
    onFailed: () => showToast({ title: t('recorder.recordFailed'), preset: 'error' }),
  })
  const { state, dispatch } = recording
  const isBusy = state.name !== 'ready'
  // Close the filters when a recording starts: they replace the button that stops it.
  if (isCameraBusy(state) && showsFilters) setShowsFilters(false)
  const isCameraOn = isActive && state.name !== 'handingOver'
  if (!isCameraOn && readyId) setReadyId(undefined)
  useFocusEffect(useCallback(() => dispatch({ type: 'cameBack' }), [dispatch]))
  // An earlier recording without a sound gets the preselected one: by URL, as its download may
  // not have finished.
  const preselected = soundRouteCache.get(preselectedMusic)
  useOfferKeptClip(
    isFocused,
    contest,
    preselected?.audio ? toClipSound(preselected, preselected.audio) : sound,
  )

  const importFromGallery = async (recentVideo?: PickedMedia) => {
    if (isBusy && state.name !== 'countingDown') return
    dispatch({ type: 'choosing' })
    try {
      const video = await importVideo(recentVideo)
      if (video) return openPreview(video, 'gallery')
    } catch (error) {
      if (error instanceof VideoLimitError) {
        const { reason } = error
        showToast({
          title: t(`recorder.${reason}Title`),
          message: t(`recorder.${reason}`),
          colour: '#FF4E8C',
        })
      } else console.warn('Image picker error:', error)
    }
    dispatch({ type: 'notChosen' })
  }
  const isWithoutCamera = isAllowed === false || cameras?.length === 0
  const flip = () => setSide((prev) => (prev === 'back' ? 'front' : 'back'))

  return (
    <View testID="AddPostScreen" style={styles.screen}>
      {isFocused && <StatusBar icons="light" />}
      <PaletteContext value={DTheme.dark}>
        {isAllowed && camera && (
          <CameraView
            camera={camera}
            cameraRef={cameraRef}
            key={retryCount}
            active={isCameraOn}
            canFlip={!isCameraBusy(state)}
            usesMicrophone={!sound && hasMicrophone === true}
            fps={settings.fps}
            filterKey={filterKey}
            zoom={zoom}
            onReady={() => {
              setReadyId(camera.id)
              setProblem(undefined)
              setStarted(true)
              // Ask for the microphone once. If it is refused, videos are recorded without sound.
              if (!hasStarted && !sound && !hasMicrophone) void requestPermission('microphone')
            }}
            onProblem={(error) => {
              setReadyId(undefined)
              setProblem(error)
            }}
            onFlip={flip}
          />
        )}
        {isAllowed && camera && problem && (
          <CameraNotice
            title={t(problem.code === 'busy' ? 'recorder.cameraBusy' : 'recorder.cameraFailed')}
            text={t('recorder.cameraHint')}
            action={t('shared.retry')}
            onPress={() => {
              setProblem(undefined)
              setRetryCount(retryCount + 1)
            }}
          />
        )}
        {isWithoutCamera && <NoCamera requestPermission={requestPermission} />}

        {state.name === 'countingDown' && (
          <View style={styles.countdown}>
            <SpokenText fontFamily="Bold" textStyle={styles.number}>
              {formatDigits(state.secondsLeft, language)}
            </SpokenText>
          </View>
        )}
        {showsFilters && (
          <Pressable
            accessibilityLabel={t('shared.close')}
            style={[StyleSheet.absoluteFill, styles.over]}
            onPress={() => setShowsFilters(false)}
          />
        )}

        {!isCameraBusy(state) && (
          <>
            <RoundButton
              icon="close"
              label={t('dialogs.back')}
              onPress={closeRecorder}
              style={[styles.close, { top: top + 12 }]}
            />
            <View style={[styles.sound, { top: top + 12 }]}>
              <SoundPill
                title={
                  soundChoice.sound && (soundChoice.sound.musicTitle || t('recorder.syncedMusic'))
                }
                placeholder={t('recorder.add')}
                isBusy={soundChoice.isFetching}
                onOpen={() => {
                  dispatch({ type: 'timerOff' })
                  setShowsSounds(true)
                }}
                onClear={soundChoice.remove}
                style={styles.pill}
              />
            </View>
            <View style={[styles.pills, { top: top + 72 }]}>
              {hasStarted && !sound && !hasMicrophone && (
                <SilentPill onAllow={() => void requestAccess('microphone', requestPermission)} />
              )}
              <RecorderPills
                filterKey={filterKey}
                speed={settings.speed}
                countdown={settings.countdown}
              />
            </View>
            <View style={[styles.controls, { top: top + 72 }]}>
              <RecorderControls
                settings={settings}
                onCycle={cycle}
                hasFlash={camera?.flash === true}
                has60Fps={camera?.fps60 === true}
                showsFilters={showsFilters}
                onFilters={() => setShowsFilters(!showsFilters)}
                onFlip={flip}
                onGallery={() => void importFromGallery()}
              />
            </View>
          </>
        )}

        <View style={[styles.bottom, showsFilters && styles.over, { paddingBottom: bottom + 14 }]}>
          {showsFilters ? (
            <FiltersPanel chosen={filterKey} onChoose={setFilterKey} />
          ) : (
            <View style={styles.centred}>
              <CaptureButton
                state={state.name}
                enabled={canRecord || isBusy}
                getMaxSeconds={recording.getMaxSeconds}
                onPress={recording.press}
              />
            </View>
          )}
          {/* Invisible while recording, but laid out, so that the record button does not move. */}
          <View aria-hidden={isBusy} style={[styles.choices, isBusy && styles.unseen]}>
            <LengthChips chosen={maxDurationSeconds} onChoose={setMaxDurationSeconds} />
            <View style={styles.rail}>
              {/* The camera's first picture has priority: load the gallery after it. */}
              {(hasStarted || problem || isWithoutCamera) && (
                <GalleryRail onChoose={importFromGallery} />
              )}
            </View>
          </View>
        </View>
      </PaletteContext>
      {(hasStarted || showsSounds) && (
        <SoundSheet
          visible={showsSounds}
          onClose={() => setShowsSounds(false)}
          isChosen={(item) => isSameSound(sound, item)}
          onChoose={choose}
          pageSize={50}
          volume={0.6}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: '#000000' },
  countdown: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  number: {
    color: '#FFFFFF',
    fontSize: 86,
    lineHeight: 100,
    textShadowColor: 'rgba(0, 0, 0, 0.5)',
    textShadowRadius: 12,
  },
  close: { position: 'absolute', left: 12, backgroundColor: 'rgba(0, 0, 0, 0.4)' },
  sound: { position: 'absolute', left: 60, right: 60, alignItems: 'center' },
  pill: { maxWidth: '100%' },
  pills: { position: 'absolute', left: 16, gap: 6, pointerEvents: 'box-none' },
  controls: { position: 'absolute', right: 4 },
  over: { zIndex: 2 },
  bottom: { position: 'absolute', left: 0, right: 0, bottom: 0, gap: 14 },
  centred: { alignItems: 'center' },
  choices: { gap: 14 },
  rail: { minHeight: 52 },
  unseen: { opacity: 0, pointerEvents: 'none' },
})
