import { useFocusEffect, useIsFocused } from '@react-navigation/native'
import { useCallback, useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { currentToken, useHasSession } from '@/Core/Session/token'
import { Store, useTypedSelector } from '@/Core/Store/store'
import { StatusBar } from '@/Platform/frame/StatusBar'
import { List } from '@/Platform/lists/List'
import { FeedPostSkeleton } from '@/Presentation/Components/Post/Card/FeedPostSkeleton'
import type { PostReports } from '@/Presentation/Components/Post/Card/post.types'
import { isOwnPost } from '@/Presentation/Components/Post/Card/postRules'
import { SinglePost } from '@/Presentation/Components/Post/Card/SinglePost'
import { selectViewer } from '@/Presentation/Components/Post/Card/viewer'
import { engagementOf } from '@/Presentation/Components/Post/Engagement/engagement'
import { usePostReports } from '@/Presentation/Components/Post/Engagement/usePostReports'
import {
  pickVideo,
  VisibleVideosContext,
} from '@/Presentation/Components/Post/Engagement/VisibleVideos'
import { OwnerButtons } from '@/Presentation/Components/Post/Owner/OwnerButtons'
import { ScreenHeader } from '@/Presentation/Components/ScreenHeader'
import { LoadNotice, RetryLine } from '@/Presentation/Loading/LoadNotice'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { recordPostView } from '@/Services/Posts/postActions'
import type { FeedItem } from '@/Services/Posts/records'
import { type DetailCard, detailCardsOf } from './detailCards'
import { createPostDetails } from './postDetails'

/** One post on a page of its own. */
export function PostDetailsScreen() {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { postId, post: known } = useRouteParams<'PostDetailsScreen'>() ?? {}
  const isFocused = useIsFocused()
  const goBack = useWayBack()
  const [details] = useState(() => createPostDetails(postId, known as FeedItem | undefined))
  const { posts, isLoading, problem } = useSyncExternalStore(details.subscribe, details.read)
  const [post] = posts
  const reports = useDetailReports(details, goBack)
  useViews(post)

  return (
    <View
      testID="PostDetailsScreen"
      style={[
        styles.screen,
        { backgroundColor: palette.dark ? palette.base_100 : palette.base_300 },
      ]}
    >
      {isFocused && <StatusBar icons={palette.dark ? 'light' : 'dark'} />}
      <ScreenHeader title={t('postDetails.title')} onBack={goBack} />
      {post ? (
        <>
          {problem && <RetryLine text={t('postDetails.notRenewed')} onRetry={details.load} />}
          <Cards post={post} reports={reports} isFocused={isFocused} />
        </>
      ) : isLoading ? (
        <FeedPostSkeleton />
      ) : problem ? (
        <LoadNotice title={t('postDetails.notLoaded')} problem={problem} onRetry={details.load} />
      ) : postId ? (
        <LoadNotice title={t('postDetails.notFound')} message={t('postDetails.whyNotFound')} />
      ) : (
        <LoadNotice title={t('postDetails.unnamed')} />
      )}
    </View>
  )
}

/** A link can open the screen with nothing beneath it. */
function useWayBack(): () => void {
  const navigation = useAppNavigation()
  return () => {
    if (navigation.canGoBack()) return navigation.goBack()
    const { isLogin, isProfileComplete } = Store.getState().user
    const name = isLogin && isProfileComplete ? 'MainApp' : 'AuthStacks'
    navigation.reset({ index: 0, routes: [{ name }] })
  }
}

type Details = ReturnType<typeof createPostDetails>

/** Loads the post at the first visit, and when the person comes back from editing it. */
function useDetailReports(details: Details, goBack: () => void): PostReports {
  const reports = usePostReports(details.changePosts)
  const isOutdated = useRef(true)
  useFocusEffect(
    useCallback(() => {
      if (isOutdated.current) void details.load()
      isOutdated.current = false
    }, [details]),
  )
  const [own] = useState<PostReports>(() => ({
    ...reports,
    onPostPress: undefined,
    onEditSuccess() {
      isOutdated.current = true
    },
    onDeleteSuccess(key) {
      reports.onDeleteSuccess?.(key)
      goBack()
    },
  }))
  return own
}

/** Each look at the post counts as a view; the server decides which ones are too many. */
function useViews(post: FeedItem | undefined) {
  const hasSession = useHasSession()
  const isFocused = useIsFocused()
  const id = post?.id
  useEffect(() => {
    if (isFocused && id && hasSession) recordPostView(id, currentToken()).catch(() => {})
  }, [isFocused, id, hasSession])
}

interface CardsProps {
  post: FeedItem
  reports: PostReports
  isFocused: boolean
}

function Cards({ post, reports, isFocused }: CardsProps) {
  const { bottom } = useSafeAreaInsets()
  const cards = detailCardsOf(post)
  // The first one may play before the list has looked which ones are in view.
  const [inView, setInView] = useState([cards[0]?.key])
  const playing = pickVideo(
    inView.flatMap((shown) => cards.find(({ key }) => key === shown)?.post ?? []),
  )
  return (
    <VisibleVideosContext value={isFocused ? playing : undefined}>
      <List
        testID="details-list"
        data={cards}
        keyOf={keyOf}
        renderItem={(card) => (
          <Card card={card} isFirst={card.key === cards[0]?.key} reports={reports} />
        )}
        footer={cards.length > 1 ? <OwnersPart post={post} /> : undefined}
        onVisible={(_, mostVisibleFirst) => setInView(mostVisibleFirst)}
        visibleAt={VISIBLE_AT}
        bottomSpace={bottom + 16}
      />
    </VisibleVideosContext>
  )
}

const keyOf = ({ key }: DetailCard) => key
const VISIBLE_AT = { percent: 40, ms: 120 }

interface CardProps {
  card: DetailCard
  isFirst: boolean
  reports: PostReports
}

function Card({ card, isFirst, reports }: CardProps) {
  return (
    <View testID={`post-${card.key}`} style={styles.card}>
      <SinglePost
        post={card.post}
        mediaId={card.mediaId}
        reports={reports}
        showFullSingleImage
        // The others mostly say the same.
        showFullText={isFirst}
        showOwnerInsights={card.mediaId === undefined}
      />
    </View>
  )
}

/** The card of one photo knows the figures of that photo only, so these stand once for them all. */
function OwnersPart({ post }: { post: FeedItem }) {
  const { pageId } = useActiveProfile()
  const { userId, isPrivate } = useTypedSelector(selectViewer)
  if (isPrivate || !isOwnPost(post.userDetails, { userId, pageId })) return null
  return <OwnerButtons post={post} now={engagementOf(post)} watchedSeconds={() => 0} />
}

const styles = StyleSheet.create({ screen: { flex: 1 }, card: { marginBottom: 8 } })
