import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { GestureDetector } from 'react-native-gesture-handler'
import Animated from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { dialogsUntilSignOut } from '@/Core/Session/dialogsUntilSignOut'
import { GradientView } from '@/Platform/look/GradientView'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  isByViewer,
  type StoryGroup,
  type StoryViewer,
  watchableStories,
} from '@/Services/Stories/story'
import { removeStory } from '@/Services/Stories/storyChanges'
import { FlickInset } from '../../Flick/FlickInset'
import { StoryBars } from './StoryBars'
import { StoryCounts } from './StoryCounts'
import { StoryHead } from './StoryHead'
import { type InsightsTab, StoryInsightsModal } from './StoryInsightsModal'
import { StoryReactions } from './StoryReactions'
import { StorySlide } from './StorySlide'
import { StoryTaps } from './StoryTaps'
import { useReportStoryViews } from './useReportStoryViews'
import { useStoryClock } from './useStoryClock'
import { useStorySound } from './useStorySound'
import { useStorySwipes } from './useStorySwipes'
import { pickSlides, usePreloadVideo } from './useUpcomingStories'

interface StoryComponentProps {
  /** In the order in which they are watched. */
  storyGroups: readonly StoryGroup[]
  /** Where to begin: the index of the author, and of one of their stories. */
  initialGroupIndex: number
  initialStoryIndex?: number
  viewer: StoryViewer
  onFinishStory(): void
}

/**
 * Plays stories in full screen, one after the other. Calls `onFinishStory` after the last one, and
 * when the person closes the stories or deletes one.
 */
export function StoryComponent({
  storyGroups,
  initialGroupIndex,
  initialStoryIndex,
  viewer,
  onFinishStory,
}: StoryComponentProps) {
  const { top, bottom } = useSafeAreaInsets()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const [storiesByAuthor] = useState(() => storyGroups.map(watchableStories))
  const [isMuted, setMuted] = useState(false)
  const [isConfirming, setConfirming] = useState(false)
  const [isReacting, setReacting] = useState(false)
  const [insightsTab, setInsightsTab] = useState<InsightsTab>()
  const [swappedId, setSwappedId] = useState<string>()
  /** Newer counts from the insights sheet, by story id. */
  const [newerCounts, setNewerCounts] = useState<
    Record<string, { views: number; reactions: number }>
  >({})
  const isDragged = useRef(false)

  const { clock, dispatch } = useStoryClock({
    storyCounts: storiesByAuthor.map((stories) => stories.length),
    initialGroupIndex,
    initialStoryIndex,
    isCovered: isConfirming || isReacting || insightsTab !== undefined,
    reportsOwnEnd: ({ authorIndex, storyIndex }) =>
      storiesByAuthor[authorIndex]?.[storyIndex]?.kind === 'video',
  })
  const slides = pickSlides(storiesByAuthor, clock.authorIndex, clock.storyIndex)
  const [story, ...upcoming] = slides
  const author = storyGroups[clock.authorIndex]?.author
  const isOwn = author !== undefined && isByViewer(author, viewer)
  const { userId, isPage, rights } = useActor()
  // Helpers of a page may manage its stories only if they may post as the page.
  const canManage = isOwn && rights.can_create_posts
  // Nobody reacts to their own story, not even while acting as a page.
  const canReact = !isOwn && !(author && !author.isPage && author.ids.includes(userId))
  const isPlaying = clock.pauseReasons.length === 0 && !clock.isOver
  const hasStarted = clock.media !== 'loading'

  const close = useEffectEvent(onFinishStory)
  useEffect(() => {
    if (clock.isOver) close()
  }, [clock.isOver])
  useStorySound({
    url: story?.sound ?? '',
    run: clock.run,
    isPlaying: isPlaying && clock.media === 'ready',
    isMuted,
  })
  useReportStoryViews(
    clock.hasLoaded && !isOwn && story?.kind !== 'pending' ? story?.id : undefined,
  )
  usePreloadVideo(upcoming.find(({ video }) => video)?.video, hasStarted)

  const { swipe, moved: movedStyle } = useStorySwipes({
    handleSwipeToNext: () => dispatch({ type: 'nextAuthor' }),
    handleSwipeToPrev: () => dispatch({ type: 'previousAuthor' }),
    handleSwipeDown: onFinishStory,
    onDrag(on) {
      if (on) isDragged.current = true
      dispatch({ type: 'hold', reason: 'finger', isPaused: on })
    },
  })

  if (!story || !author) return null

  const openAuthor = () => {
    const [id] = author.ids
    if (id === undefined) return
    navigation.navigate('PublicProfileScreen', {
      ...(author.isPage ? { pageId: id } : { userId: id }),
      known: { name: author.name, image: author.image, isVerified: author.isVerified },
    })
  }
  const remove = async () => {
    const { askToConfirm, showAlert } = dialogsUntilSignOut()
    setConfirming(true)
    const [title, message] = [t('stories.removeTitle'), t('stories.removeMessage')]
    // `true`: the button warns that this deletes something.
    const isConfirmed = await askToConfirm(title, message, t('stories.removeNow'), true)
    setConfirming(false)
    if (!isConfirmed) return
    onFinishStory()
    removeStory(story.id).catch((error) => {
      console.warn('A story was not deleted', error)
      void showAlert(t('stories.errorTitle'), t('stories.notRemoved'))
    })
  }
  const newer = newerCounts[story.id]

  return (
    <View style={styles.screen}>
      <GestureDetector gesture={swipe}>
        {/* Stays in place to detect swipes: one may begin while the stories still slide. */}
        <View style={styles.screen}>
          <Animated.View style={[styles.screen, movedStyle]}>
            {slides.map((slide, i) => (
              <StorySlide
                key={slide.id}
                story={slide}
                run={i === 0 ? clock.run : undefined}
                isPlaying={isPlaying}
                isMuted={isMuted}
                isSwapped={swappedId === slide.id}
                dispatch={dispatch}
              />
            ))}
            <StoryTaps isDragged={isDragged} isCovered={isReacting} dispatch={dispatch} />
            {story.kind === 'flick' && (
              <FlickInset
                source={swappedId === story.id ? story.picture : story.front}
                top={top + 84}
                onPress={() => setSwappedId(swappedId === story.id ? undefined : story.id)}
              />
            )}
            <GradientView colors={SHADE} style={[styles.shade, { height: top + 130 }]} />
            <View style={[styles.head, { paddingTop: top + 10 }]}>
              <StoryBars clock={clock} />
              <StoryHead
                author={author}
                createdAt={story.createdAt}
                isPaused={clock.pauseReasons.includes('button')}
                isMuted={isMuted}
                onOpenAuthor={openAuthor}
                onToggleMute={() => setMuted(!isMuted)}
                onTogglePause={() =>
                  dispatch({
                    type: 'hold',
                    reason: 'button',
                    isPaused: !clock.pauseReasons.includes('button'),
                  })
                }
                onClose={onFinishStory}
                onDelete={canManage ? remove : undefined}
              />
            </View>
            <View style={[styles.foot, { bottom: bottom + 16 }]}>
              {canManage ? (
                <StoryCounts
                  views={Math.max(story.views, newer?.views ?? 0)}
                  reactions={Math.max(story.reactions, newer?.reactions ?? 0)}
                  onOpen={setInsightsTab}
                />
              ) : (
                canReact &&
                story.kind !== 'pending' && (
                  <StoryReactions
                    key={author.name}
                    storyId={story.id}
                    isActingAsPage={isPage}
                    onMenuToggle={setReacting}
                  />
                )
              )}
            </View>
          </Animated.View>
        </View>
      </GestureDetector>
      {canManage && (
        <StoryInsightsModal
          storyId={story.id}
          tab={insightsTab}
          onClose={() => setInsightsTab(undefined)}
          onCountsChange={(storyCounts) =>
            setNewerCounts((previous) => ({ ...previous, [story.id]: storyCounts }))
          }
        />
      )}
    </View>
  )
}

const SHADE = ['rgba(0, 0, 0, 0.7)', 'rgba(0, 0, 0, 0.45)', 'rgba(0, 0, 0, 0)'] as const

const styles = StyleSheet.create({
  screen: { flex: 1, overflow: 'hidden', backgroundColor: 'black' },
  shade: { position: 'absolute', top: 0, left: 0, right: 0, pointerEvents: 'none' },
  head: { position: 'absolute', top: 0, left: 0, right: 0, gap: 8, paddingHorizontal: 12 },
  foot: { position: 'absolute', left: 16, right: 16, pointerEvents: 'box-none' },
})
