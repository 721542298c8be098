import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { GestureDetector } from 'react-native-gesture-handler'
import Animated from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { sessionDialogs } from '@/Core/Session/sessionDialogs'
import { GradientView } from '@/Platform/look/GradientView'
import { useTranslation } from '@/Presentation/Translations/translator'
import { type ActingAs, isActing, type StoryGroup, watchable } from '@/Services/Stories/story'
import { removeStory } from '@/Services/Stories/storyChanges'
import { FlickInset } from '../../Flick/FlickInset'
import { StoryBars } from './StoryBars'
import { StoryCounts } from './StoryCounts'
import { StoryHead } from './StoryHead'
import { type InsightsTab, StoryInsightsModal } from './StoryInsightsModal'
import { StoryReactions } from './StoryReactions'
import { StorySlide } from './StorySlide'
import { StoryTaps } from './StoryTaps'
import { useStoryClock } from './useStoryClock'
import { useStoryReports } from './useStoryReports'
import { useStorySound } from './useStorySound'
import { useStorySwipes } from './useStorySwipes'
import { storiesOnStage, useWarmVideo } from './useUpcomingStories'

interface StoryComponentProps {
  /** In the order in which they are watched. */
  storyGroups: readonly StoryGroup[]
  /** Where to begin: the index of the author, and of one of their stories. */
  initialGroupIndex: number
  firstStory?: number
  viewer: ActingAs
  onFinishStory(): void
}

/** Plays stories in full screen, one after the other. Calls `onFinishStory` after the last one. */
export function StoryComponent({
  storyGroups,
  initialGroupIndex,
  firstStory,
  viewer,
  onFinishStory,
}: StoryComponentProps) {
  const { top, bottom } = useSafeAreaInsets()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const [authors] = useState(() => storyGroups.map(watchable))
  const [isMuted, setMuted] = useState(false)
  const [isAsking, setAsking] = useState(false)
  const [isReacting, setReacting] = useState(false)
  const [insights, setInsights] = useState<InsightsTab>()
  const [swapped, setSwapped] = useState<string>()
  /** Newer counts from the insights sheet, by story id. */
  const [counted, setCounted] = useState<Record<string, { views: number; reactions: number }>>({})
  const isDragged = useRef(false)

  const { clock, dispatch } = useStoryClock({
    counts: authors.map((stories) => stories.length),
    startAt: initialGroupIndex,
    firstStory,
    isCovered: isAsking || isReacting || insights !== undefined,
    endsItself: ({ author, story }) => authors[author]?.[story]?.kind === 'video',
  })
  const stage = storiesOnStage(authors, clock.author, clock.story)
  const [story, ...upcoming] = stage
  const author = storyGroups[clock.author]?.author
  const isOwn = author !== undefined && isActing(author, viewer)
  const { userId, isPage, rights } = useActor()
  // Helpers of a page may manage its stories only if they may post as the page.
  const isLookedAfter = isOwn && rights.can_create_posts
  // Nobody reacts to their own story, not even while acting as a page.
  const mayReact = !isOwn && !(author && !author.isPage && author.ids.includes(userId))
  const isPlaying = clock.holds.length === 0 && !clock.isOver
  const hasStarted = clock.media !== 'loading'

  const close = useEffectEvent(onFinishStory)
  useEffect(() => {
    if (clock.isOver) close()
  }, [clock.isOver])
  useStorySound({
    address: story?.sound ?? '',
    run: clock.run,
    isOn: isPlaying && clock.media === 'ready',
    isMuted,
  })
  useStoryReports(clock.isShown && !isOwn && story?.kind !== 'pending' ? story?.id : undefined)
  useWarmVideo(upcoming.find(({ video }) => video)?.video, hasStarted)

  const { swipe, moved } = useStorySwipes({
    handleSwipeToNext: () => dispatch({ type: 'nextAuthor' }),
    handleSwipeToPrev: () => dispatch({ type: 'previousAuthor' }),
    handleSwipeDown: onFinishStory,
    onDrag(on) {
      if (on) isDragged.current = true
      dispatch({ type: 'hold', why: 'finger', on })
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
    const { askToConfirm, showAlert } = sessionDialogs()
    setAsking(true)
    const [title, message] = [t('stories.removeTitle'), t('stories.removeMessage')]
    const isSure = await askToConfirm(title, message, t('stories.removeNow'), true)
    setAsking(false)
    if (!isSure) return
    onFinishStory()
    removeStory(story.id).catch((error) => {
      console.warn('A story was not deleted', error)
      void showAlert(t('stories.errorTitle'), t('stories.notRemoved'))
    })
  }
  const counts = counted[story.id]

  return (
    <View style={styles.screen}>
      <GestureDetector gesture={swipe}>
        {/* Stays in place to detect swipes: one may begin while the stories still slide. */}
        <View style={styles.screen}>
          <Animated.View style={[styles.screen, moved]}>
            {stage.map((shown, at) => (
              <StorySlide
                key={shown.id}
                story={shown}
                run={at === 0 ? clock.run : undefined}
                isPlaying={isPlaying}
                isMuted={isMuted}
                isSwapped={swapped === shown.id}
                dispatch={dispatch}
              />
            ))}
            <StoryTaps isDragged={isDragged} isCovered={isReacting} dispatch={dispatch} />
            {story.kind === 'flick' && (
              <FlickInset
                source={swapped === story.id ? story.picture : story.front}
                top={top + 84}
                onPress={() => setSwapped(swapped === story.id ? undefined : story.id)}
              />
            )}
            <GradientView colors={SHADE} style={[styles.shade, { height: top + 130 }]} />
            <View style={[styles.head, { paddingTop: top + 10 }]}>
              <StoryBars clock={clock} />
              <StoryHead
                author={author}
                createdAt={story.createdAt}
                isPaused={clock.holds.includes('button')}
                isMuted={isMuted}
                onAuthor={openAuthor}
                onMute={() => setMuted(!isMuted)}
                onPause={() =>
                  dispatch({ type: 'hold', why: 'button', on: !clock.holds.includes('button') })
                }
                onClose={onFinishStory}
                onDelete={isLookedAfter ? remove : undefined}
              />
            </View>
            <View style={[styles.foot, { bottom: bottom + 16 }]}>
              {isLookedAfter ? (
                <StoryCounts
                  views={Math.max(story.views, counts?.views ?? 0)}
                  reactions={Math.max(story.reactions, counts?.reactions ?? 0)}
                  onOpen={setInsights}
                />
              ) : (
                mayReact &&
                story.kind !== 'pending' && (
                  <StoryReactions
                    key={author.name}
                    storyId={story.id}
                    isAsYourself={isPage}
                    onChoosing={setReacting}
                  />
                )
              )}
            </View>
          </Animated.View>
        </View>
      </GestureDetector>
      {isLookedAfter && (
        <StoryInsightsModal
          storyId={story.id}
          tab={insights}
          onClose={() => setInsights(undefined)}
          onCountsChange={(storyCounts) =>
            setCounted((all) => ({ ...all, [story.id]: storyCounts }))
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
