import { useIsFocused } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { useHasSession } from '@/Core/Session/token'
import { Store } from '@/Core/Store/store'
import { List } from '@/Platform/lists/List'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { type RecordState, useRecord } from '@/Presentation/Loading/useRecord'
import { FeedPostSkeleton } from '@/Presentation/Post/Card/FeedPostSkeleton'
import type { PostCallbacks } from '@/Presentation/Post/Card/post.types'
import { isOwnPost } from '@/Presentation/Post/Card/postRules'
import { SinglePost } from '@/Presentation/Post/Card/SinglePost'
import { readEngagement } from '@/Presentation/Post/Engagement/engagement'
import { loadPost } from '@/Presentation/Post/Engagement/loadPost'
import { usePostCallbacks } from '@/Presentation/Post/Engagement/usePostCallbacks'
import {
  pickVideoToPlay,
  usePlayingVideo,
  VisibleVideosContext,
} from '@/Presentation/Post/Engagement/VisibleVideos'
import { OwnerButtons } from '@/Presentation/Post/Owner/OwnerButtons'
import { useTranslation } from '@/Presentation/Translations/translator'
import { runWhenAppUnlocked } from '@/Services/AppLock/appLock'
import { postRouteCache } from '@/Services/Posts/lists/postRouteCache'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { recordPostView } from '@/Services/Posts/sending/postActions'
import { type DetailCard, detailCardsOf } from './detailCards'
import { useActorForPost } from './useActorForPost'

/** One post on a screen of its own. */
export function PostDetailsScreen() {
  const { t } = useTranslation()
  const { postId, isKnown } = useRouteParams<'PostDetailsScreen'>() ?? {}
  const [cachedPost] = useState(() => (isKnown ? postRouteCache.get(String(postId)) : undefined))
  const goBack = useGoBack()
  // Hides the post until the screen has switched to the right actor.
  const postRecord = useActorForPost(
    useRecord<FeedItem>(String(postId ?? ''), {
      getCached: () => cachedPost,
      load: async () => (postId ? loadPost(postId, cachedPost) : null),
    }),
  )
  const callbacks = useDetailCallbacks(postRecord, goBack)
  useCountView(postRecord.value)
  useOpenComments(postRecord.value)

  return (
    <ScreenFrame
      name="PostDetailsScreen"
      background="cards"
      title={t('postDetails.title')}
      onBack={goBack}
    >
      <Loaded
        record={postRecord}
        texts={{
          failed: t('postDetails.notLoaded'),
          none: t(postId ? 'postDetails.notFound' : 'postDetails.unnamed'),
          whyNone: postId ? t('postDetails.whyNotFound') : undefined,
        }}
        placeholder={<FeedPostSkeleton />}
      >
        {(post) => <Cards post={post} callbacks={callbacks} />}
      </Loaded>
    </ScreenFrame>
  )
}

/** Goes back, or to the start screen if a link has opened the post with no screen below it. */
function useGoBack(): () => void {
  const navigation = useAppNavigation()
  return () => {
    if (navigation.canGoBack()) return navigation.goBack()
    const { isLogin, isProfileComplete } = Store.getState().user
    const name = isLogin && isProfileComplete ? 'MainApp' : 'AuthStacks'
    navigation.reset({ index: 0, routes: [{ name }] })
  }
}

function useDetailCallbacks(
  { changeRows }: RecordState<FeedItem>,
  goBack: () => void,
): PostCallbacks {
  const callbacks = usePostCallbacks(changeRows)
  const [detailCallbacks] = useState<PostCallbacks>(() => ({
    ...callbacks,
    onPostPress: undefined,
    onDeleteSuccess(key) {
      callbacks.onDeleteSuccess?.(key)
      goBack()
    },
  }))
  return detailCallbacks
}

/** Records each view by a signed-in person; the server decides which of them count. */
function useCountView(post: FeedItem | undefined) {
  const hasSession = useHasSession()
  const isFocused = useIsFocused()
  const id = post?.id
  useEffect(() => {
    if (!isFocused || !id || !hasSession) return
    let isCancelled = false
    runWhenAppUnlocked(() => {
      if (!isCancelled) recordPostView(id).catch(() => {})
    })
    return () => {
      isCancelled = true
    }
  }, [isFocused, id, hasSession])
}

/** Opens the comments if the route asks for them, once the post has loaded: it may be deleted. */
function useOpenComments(post: FeedItem | undefined) {
  const navigation = useAppNavigation()
  const { opensComments } = useRouteParams<'PostDetailsScreen'>() ?? {}
  const postId = post && String(post.id)
  useEffect(() => {
    if (!opensComments || !postId) return
    navigation.setParams({ opensComments: undefined })
    const showsAnswers = opensComments === 'answers'
    if (navigation.isFocused()) navigation.navigate('CommentsScreen', { postId, showsAnswers })
  }, [opensComments, postId, navigation])
}

interface CardsProps {
  post: FeedItem
  callbacks: PostCallbacks
}

function Cards({ post, callbacks }: CardsProps) {
  const { bottom } = useSafeAreaInsets()
  const cards = detailCardsOf(post)
  // Lets the video of the first card play before the list has reported which cards are in view.
  const [visibleKeys, setVisibleKeys] = useState([cards[0]?.key])
  const videoId = pickVideoToPlay(
    visibleKeys.flatMap((visibleKey) => cards.find(({ key }) => key === visibleKey)?.post ?? []),
  )?.id
  const playingVideo = usePlayingVideo(videoId)
  // `true`: play without the delay of a feed, as the viewer has opened this very post.
  useEffect(() => playingVideo.switchTo(videoId, true), [playingVideo, videoId])
  return (
    <VisibleVideosContext value={playingVideo}>
      <List
        testID="details-list"
        data={cards}
        keyOf={keyOf}
        renderItem={(card) => (
          <Card
            card={card}
            fullPost={post}
            isFirst={card.key === cards[0]?.key}
            callbacks={callbacks}
          />
        )}
        footer={cards.length > 1 ? <OwnerSection post={post} /> : undefined}
        onVisible={(_, mostVisibleFirst) => setVisibleKeys(mostVisibleFirst)}
        visibleAt={VISIBILITY_THRESHOLD}
        bottomSpace={bottom + 16}
      />
    </VisibleVideosContext>
  )
}

const keyOf = ({ key }: DetailCard) => key
const VISIBILITY_THRESHOLD = { percent: 40, ms: 120 }

interface CardProps {
  card: DetailCard
  fullPost: FeedItem
  isFirst: boolean
  callbacks: PostCallbacks
}

function Card({ card, fullPost, isFirst, callbacks }: CardProps) {
  return (
    <View testID={`post-${card.key}`} style={styles.card}>
      <SinglePost
        post={card.post}
        mediaId={card.mediaId}
        fullPost={card.mediaId === undefined ? undefined : fullPost}
        callbacks={callbacks}
        showFullSingleImage
        // The other cards mostly repeat the same text.
        showFullText={isFirst}
        showOwnerInsights={card.mediaId === undefined}
      />
    </View>
  )
}

/**
 * The owner's buttons for the whole post, below its last card: each card only has the figures of
 * one photo or video.
 */
function OwnerSection({ post }: { post: FeedItem }) {
  const actor = useActor()
  if (actor.isPrivate || !isOwnPost(post.userDetails, actor)) return null
  return <OwnerButtons post={post} engagement={readEngagement(post)} watchedSeconds={() => 0} />
}

const styles = StyleSheet.create({ card: { marginBottom: 8 } })
