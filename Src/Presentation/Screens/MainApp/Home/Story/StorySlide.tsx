import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Picture } from '@/Platform/photos/Picture'
import { Video } from '@/Platform/players/Video'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useResponsiveSize, useTextScale } from '@/Presentation/Theme/sizes'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { StoryItem } from '@/Services/Stories/story'
import type { ClockAction } from '@/Services/Stories/storyClock'
import { smallerTextSize, storyTextSize, textColourOn } from '@/Services/Stories/storyColours'

interface StorySlideProps {
  story: StoryItem
  /** Changes each time a story starts; `undefined` while this one preloads behind another. */
  run?: number
  isPlaying: boolean
  isMuted: boolean
  /** Whether a Flick shows its front photo as the large one. */
  isSwapped: boolean
  dispatch(action: ClockAction): void
}

/**
 * One story in full screen. It tells the story clock when its content has loaded. `run` counts the
 * stories started so far. Without it, this story only preloads, behind the current one.
 */
export function StorySlide(props: StorySlideProps) {
  const { story, run } = props
  return (
    <View
      aria-hidden={run === undefined}
      testID={run === undefined ? undefined : `story-${story.id}`}
      style={[styles.slide, run === undefined && styles.behind]}
    >
      <Content {...props} />
    </View>
  )
}

function Content(props: StorySlideProps) {
  const { story, run, isSwapped, dispatch } = props
  const { t } = useTranslation()
  if (story.kind === 'text') return <TextSlide {...props} />
  if (story.kind === 'video') return <VideoSlide {...props} />
  if (story.kind === 'pending') return <PendingSlide run={run} dispatch={dispatch} />
  const isFlick = story.kind === 'flick'
  return (
    <PhotoSlide
      source={isFlick && isSwapped ? story.front : story.picture}
      fillsScreen={isFlick}
      alt={t('stories.photo')}
      run={run}
      dispatch={dispatch}
    />
  )
}

type ClockProps = Pick<StorySlideProps, 'run' | 'dispatch'>

/** Starts the story's timer once its content has loaded, or has failed to load. */
function useReportLoaded(isLoaded: boolean, { run, dispatch }: ClockProps, isBroken = false) {
  const reportLoaded = useEffectEvent((loadedRun: number) =>
    dispatch({ type: 'loaded', run: loadedRun, isBroken }),
  )
  useEffect(() => {
    if (isLoaded && run !== undefined) reportLoaded(run)
  }, [isLoaded, run])
}

/** Heights of the author's line and of the buttons at the bottom, without the system bars. */
const HEADER_HEIGHT = 84
const FOOTER_HEIGHT = 76

/** A text story. The font shrinks until the text fits. At its smallest, long texts are cut off. */
function TextSlide({ story: { text, colour }, ...clockProps }: StorySlideProps) {
  // There is nothing to load.
  useReportLoaded(true, clockProps)
  const { top, bottom } = useSafeAreaInsets()
  const { RHeight } = useResponsiveSize()
  const textScale = useTextScale()
  const [fontSize, setFontSize] = useState(() => storyTextSize(text))
  const smallerSize = smallerTextSize(fontSize)
  const lineHeight = fontSize * 1.4
  const [paddingTop, paddingBottom] = [top + HEADER_HEIGHT, bottom + FOOTER_HEIGHT]
  const maxHeight = RHeight - paddingTop - paddingBottom
  return (
    <View style={[styles.centre, { paddingTop, paddingBottom, backgroundColor: colour }]}>
      <CommonTypography
        fontFamily="Bold"
        numberOfLines={smallerSize ? undefined : Math.floor(maxHeight / (lineHeight * textScale))}
        onLayout={({ nativeEvent }) => {
          if (smallerSize && nativeEvent.layout.height > maxHeight) setFontSize(smallerSize)
        }}
        textStyle={[styles.text, { color: textColourOn(colour), fontSize, lineHeight }]}
      >
        {text}
      </CommonTypography>
    </View>
  )
}

function PendingSlide(clockProps: ClockProps) {
  // There is nothing to load.
  useReportLoaded(true, clockProps)
  const { t } = useTranslation()
  return (
    <Notice
      icon="cloud-upload-outline"
      title={t('stories.pendingTitle')}
      text={t('stories.pending')}
    />
  )
}

function Notice({ icon, title, text }: { icon: IconName; title: string; text?: string }) {
  return (
    <View style={[styles.centre, styles.notice]}>
      <View style={styles.mark}>
        <Icon name={icon} size={30} color="white" />
      </View>
      <CommonTypography fontFamily="Bold" textStyle={styles.title}>
        {title}
      </CommonTypography>
      {text && (
        <CommonTypography variant="small" textStyle={styles.explanation}>
          {text}
        </CommonTypography>
      )}
    </View>
  )
}

interface PhotoSlideProps extends ClockProps {
  source: string
  fillsScreen: boolean
  alt: string
}

function PhotoSlide({ source, fillsScreen, alt, ...clockProps }: PhotoSlideProps) {
  const { t } = useTranslation()
  const [state, setState] = useState<'loading' | 'there' | 'failed'>('loading')
  useReportLoaded(state !== 'loading', clockProps, state === 'failed')
  if (state === 'failed') return <Notice icon="image-outline" title={t('stories.broken')} />
  return (
    <>
      <Picture
        source={source}
        fit={fillsScreen ? 'cover' : 'contain'}
        alt={alt}
        onLoad={() => setState('there')}
        onError={() => setState('failed')}
        style={styles.media}
      />
      {state === 'loading' && <LoadingSpinner />}
    </>
  )
}

/** Small: cheap phones have little memory for buffered video. */
const BUFFER = { aheadSec: 8, startSec: 0.5 }

/** Without `run` the story is not shown yet: then only its preview picture loads. */
function VideoSlide({ story, run, isPlaying, isMuted, dispatch }: StorySlideProps) {
  return (
    <>
      {story.videoPreview !== '' && (
        <Picture source={story.videoPreview} fit="contain" style={styles.media} />
      )}
      {run !== undefined && (
        <PlayingVideo
          key={run}
          url={story.video}
          run={run}
          isPlaying={isPlaying}
          isMuted={isMuted || story.sound !== ''}
          dispatch={dispatch}
        />
      )}
    </>
  )
}

interface PlayingVideoProps extends Pick<StorySlideProps, 'isPlaying' | 'isMuted' | 'dispatch'> {
  url: string
  run: number
}

/** Reports each event with `run`, so that the clock ignores late events of an earlier story. */
function PlayingVideo({ url, run, isPlaying, isMuted, dispatch }: PlayingVideoProps) {
  const { t } = useTranslation()
  const [state, setState] = useState<'loading' | 'there' | 'failed'>('loading')
  const lengthMs = useRef<number>(undefined)
  const hasFirstFrame = useRef(false)
  const reportLoaded = () => dispatch({ type: 'loaded', run, lengthMs: lengthMs.current })
  if (state === 'failed') return <Notice icon="videocam-off-outline" title={t('stories.broken')} />
  return (
    <>
      <Video
        source={url}
        paused={!isPlaying}
        muted={isMuted}
        buffer={BUFFER}
        cached
        onLoad={({ durationSec }) => {
          if (durationSec > 0 && Number.isFinite(durationSec)) lengthMs.current = durationSec * 1000
          if (hasFirstFrame.current) reportLoaded()
        }}
        onFirstFrame={() => {
          hasFirstFrame.current = true
          setState('there')
          reportLoaded()
        }}
        onBuffering={(on) => dispatch({ type: 'waiting', run, isBuffering: on })}
        onPosition={(sec) => dispatch({ type: 'position', run, ms: sec * 1000 })}
        onEnd={() => dispatch({ type: 'ended', run })}
        onError={() => {
          setState('failed')
          dispatch({ type: 'loaded', run, isBroken: true })
        }}
        style={styles.media}
      />
      {state === 'loading' && <LoadingSpinner />}
    </>
  )
}

const LoadingSpinner = () => (
  <View style={[styles.centre, styles.waiting]}>
    <ActivityIndicator color="white" size={32} />
  </View>
)

const styles = StyleSheet.create({
  slide: { ...StyleSheet.absoluteFill, backgroundColor: 'black' },
  /** Rendered but invisible, so that the story can be shown at once. */
  behind: { zIndex: -1, opacity: 0, pointerEvents: 'none' },
  media: { ...StyleSheet.absoluteFill },
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  text: { paddingHorizontal: 32, textAlign: 'center' },
  notice: { gap: 14, paddingHorizontal: 40, backgroundColor: '#0F172A' },
  mark: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 64,
    height: 64,
    borderRadius: 32,
    backgroundColor: 'rgba(255, 255, 255, 0.08)',
  },
  title: { color: 'white', textAlign: 'center' },
  explanation: { color: 'rgba(255, 255, 255, 0.82)', textAlign: 'center' },
  waiting: { pointerEvents: 'none' },
})
