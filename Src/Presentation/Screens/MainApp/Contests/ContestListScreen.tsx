import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { isFinalRefusal } from '@/Core/Network'
import { useHasSession } from '@/Core/Session/token'
import { useTypedSelector } from '@/Core/Store/store'
import type { Id } from '@/Core/types'
import { Picture } from '@/Platform/photos/Picture'
import { IC_TEXT_LOGO } from '@/Presentation/Assets/images'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { SecondaryText } from '@/Presentation/Components/Cards/Card'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { useStatusBarBackdrop } from '@/Presentation/Components/Frame/statusBarBackdrop'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { PagedList } from '@/Presentation/Loading/PagedList'
import { useOnNotification } from '@/Presentation/Loading/useOnNotification'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Contest } from '@/Services/Contests/contest'
import { isContestLive, isContestPendingVisibleForOwner } from '@/Services/Contests/contestRules'
import { fetchContests } from '@/Services/Contests/contests'
import { useOnContestChange } from '@/Services/Contests/entryOnItsWay'
import { ContestListCard } from './ContestListCard'
import { FeaturedContest, FeaturedPlaceholder } from './FeaturedContest'
import { PendingContestCard } from './PendingContestCard'
import { CONTEST_NOTIFICATIONS } from './useContest'

const keyOf = ({ id }: Contest) => id

/**
 * Contests that await approval. Empty if the server refuses the list, as it may for an unverified
 * page: the live contests must still show.
 */
const fetchPendingContests = (pageId?: Id) =>
  fetchContests({ status: 'PENDING', pageId, viewerPageId: pageId }).catch((error: unknown) => {
    if (isFinalRefusal(error)) return []
    throw error
  })

/** The live contests, and the viewer's own ones that await approval. */
function useLiveAndPendingContests() {
  const hasSession = useHasSession()
  const { pageId } = useActiveProfile()
  const person = useTypedSelector(({ user }) => user.user)
  const isVerified = person?.is_verified === true
  // Skip the request for guests and unverified people: they cannot submit contests.
  const mayHavePending = hasSession && (isVerified || pageId !== undefined)
  const viewer = { userId: Number(person?.id), pageId: pageId && Number(pageId) }
  return usePagedList<Contest>(`${hasSession} ${pageId} ${isVerified}`, {
    keyOf,
    async load() {
      const [live, pending] = await Promise.all([
        fetchContests({ status: 'APPROVED', viewerPageId: pageId }),
        mayHavePending ? fetchPendingContests(pageId) : [],
      ])
      const rows = [
        ...pending.filter((contest) => isContestPendingVisibleForOwner(contest, viewer)),
        ...live.filter((contest) => isContestLive(contest)),
      ]
      return { rows, hasMore: false }
    },
  })
}

/** The tab with the live contests and the viewer's own pending ones. */
export const ContestListScreen = () => (
  <ScreenFrame name="ContestListScreen" background="cards">
    <Contests />
  </ScreenFrame>
)

function Contests() {
  const { t } = useTranslation()
  const list = useLiveAndPendingContests()
  useRefetchOnFocus(list.refetch)
  useOnNotification(CONTEST_NOTIFICATIONS, list.invalidate)
  useOnContestChange(list.invalidate)
  const live = list.rows.filter(({ status }) => status !== 'PENDING')
  // `height: 0`: there is no cover, but the rows scroll behind the status bar.
  const { onScrolled } = useStatusBarBackdrop({ height: 0, isDark: false })
  return (
    <PagedList
      list={{ ...list, rows: live }}
      texts={{
        none: t('contest.emptyTitle'),
        whyNone: t('contest.emptySubtitle'),
        icon: 'trophy-outline',
        failed: t('contest.notLoaded'),
      }}
      header={
        <ListHead
          pending={list.rows.filter(({ status }) => status === 'PENDING')}
          live={live}
          isLoading={list.phase === 'loading'}
        />
      }
      renderItem={(contest) => <ContestListCard contest={contest} />}
      bottomSpace={16}
      onScrolled={onScrolled}
    />
  )
}

interface ListHeadProps {
  pending: Contest[]
  live: Contest[]
  isLoading: boolean
}

function ListHead({ pending, live, isLoading }: ListHeadProps) {
  const { t } = useTranslation()
  const { top } = useSafeAreaInsets()
  const navigation = useAppNavigation()
  return (
    <View style={[styles.head, { paddingTop: top + 8 }]}>
      <View style={styles.bar}>
        <Picture source={IC_TEXT_LOGO} fit="contain" alt="Tarnivel" style={styles.logo} />
        <SmallButton
          icon="add"
          label={t('contest.create')}
          onPress={() => navigation.navigate('CreateContestScreen')}
        />
      </View>
      {pending.length > 0 && (
        <>
          <Heading
            title={t('contest.pendingSectionTitle')}
            text={t('contest.pendingSectionSubtitle')}
          />
          {pending.map((contest) => (
            <PendingContestCard key={contest.id} contest={contest} />
          ))}
        </>
      )}
      {live.length > 0 ? <FeaturedContest contests={live} /> : isLoading && <FeaturedPlaceholder />}
      <Heading title={t('contest.liveTitle')} text={t('contest.liveSubtitle')} />
    </View>
  )
}

function Heading({ title, text }: { title: string; text: string }) {
  return (
    <View style={styles.heading}>
      <CommonTypography role="heading" variant="subHeading3" fontFamily="Bold">
        {title}
      </CommonTypography>
      <SecondaryText>{text}</SecondaryText>
    </View>
  )
}

const styles = StyleSheet.create({
  head: { gap: 14, paddingHorizontal: 16, paddingBottom: 12 },
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  logo: { width: 112, height: 30 },
  heading: { gap: 2, marginTop: 6 },
})
