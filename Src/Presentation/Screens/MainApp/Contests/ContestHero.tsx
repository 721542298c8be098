import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useAppNavigation, useClose } from '@/Core/Navigation/routes'
import type { CoverProps } from '@/Presentation/Components/Frame/statusBarBackdrop'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useNow } from '@/Presentation/Hooks/useNow'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Contest } from '@/Services/Contests/contest'
import { type ContestLeaderboardRow, hasEnded } from '@/Services/Contests/contestRules'
import {
  ContestCover,
  CoverBackButton,
  Faces,
  Host,
  Pill,
  TimeLeft,
  Trophies,
} from './contestParts'
import { getContestDeadlineLabel, getContestViewerPositionLabel } from './contestTexts'

interface ContestHeroProps {
  contest: Contest
  ranking: readonly ContestLeaderboardRow[]
  /** The viewer's entry is being uploaded, or the server may not list it yet. */
  isEntryPending: boolean
}

/** The contest's cover with its title, host, state and description, and the viewer's own entry. */
export function ContestHero({
  contest,
  ranking,
  isEntryPending,
  onCoverLayout,
}: ContestHeroProps & CoverProps) {
  const { top } = useSafeAreaInsets()
  const { t } = useTranslation()
  const close = useClose()
  const { title, description, coverImage, participants } = contest
  const winners = ranking.length
    ? ranking.slice(0, 3).map(({ entry }) => entry.userDetails)
    : participants
  return (
    <View style={[styles.hero, { paddingTop: top + 8 }]}>
      <ContestCover url={coverImage} />
      <CoverBackButton onPress={close} />
      <View onLayout={onCoverLayout} style={styles.room} />
      <Host contest={contest} line={t('contest.hostRole')} isOnCover />
      <CommonTypography
        role="heading"
        variant="subHeading2"
        fontFamily="Bold"
        textStyle={styles.white}
      >
        {title || t('contest.untitled')}
      </CommonTypography>
      <View style={styles.row}>
        <StatusPills contest={contest} />
      </View>
      {!!description && (
        <CommonTypography variant="semiRegular" textStyle={styles.white}>
          {description}
        </CommonTypography>
      )}
      <OwnEntry contest={contest} ranking={ranking} isEntryPending={isEntryPending} />
      <View style={styles.stats}>
        <View style={styles.stat}>
          <Trophies size={30} />
          <CommonTypography variant="small" textStyle={styles.white}>
            {t('contest.prizes')}
          </CommonTypography>
        </View>
        <View style={styles.divider} />
        <View style={styles.stat}>
          <Faces people={winners} />
          <CommonTypography variant="small" textStyle={styles.white}>
            {t('contest.currentWinners')}
          </CommonTypography>
        </View>
      </View>
    </View>
  )
}

function StatusPills({ contest: { status, endDate } }: { contest: Contest }) {
  const { t, language } = useTranslation()
  const now = useNow()
  if (status === 'REJECTED') return <Pill dotColour="#F97316" text={t('contest.notApproved')} />
  return (
    <>
      {status === 'PENDING' ? (
        <Pill icon="time-outline" text={t('contest.pendingApproval')} />
      ) : hasEnded(endDate, now) ? (
        <Pill dotColour="#F97316" text={t('contest.isOver')} />
      ) : (
        <TimeLeft endDate={endDate} />
      )}
      {endDate && (
        <CommonTypography variant="small" textStyle={styles.white}>
          {getContestDeadlineLabel(endDate, t, language, now)}
        </CommonTypography>
      )}
    </>
  )
}

/** The position of the viewer's entry with a link to it, or a note that it is being uploaded. */
function OwnEntry({ contest, ranking, isEntryPending }: ContestHeroProps) {
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const { viewerEntryPostId: postId, endDate } = contest
  const isOver = hasEnded(endDate, useNow())
  // The server adds no position after the end of a contest: take a missing one from the ranking.
  const ownRow = isOver && postId && ranking.find(({ entry }) => String(entry.post_id) === postId)
  const viewerPosition = contest.viewerPosition ?? (ownRow ? ownRow.rank : undefined)
  const positionLabel = getContestViewerPositionLabel({ viewerPosition }, t, language)
  if (!positionLabel && !postId)
    return isEntryPending ? (
      <Pill icon="cloud-upload-outline" text={t('contest.entryOnItsWay')} />
    ) : null
  return (
    <Pressable
      role="link"
      disabled={!postId}
      onPress={() => postId && navigation.navigate('PostDetailsScreen', { postId })}
      style={({ pressed }) => [styles.own, pressed && styles.pressed]}
    >
      <Icon name="trophy" size={20} color="#FCD34D" />
      <CommonTypography
        variant="semiRegular"
        fontFamily="Bold"
        textStyle={[styles.white, styles.grow]}
      >
        {positionLabel ?? t(isOver ? 'contest.entered' : 'contest.entryWithoutPlace')}
      </CommonTypography>
      {postId && (
        <CommonTypography variant="small" fontFamily="Bold" textStyle={styles.white}>
          {t('contest.viewEntry')}
        </CommonTypography>
      )}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  hero: { gap: 10, paddingHorizontal: 16, paddingBottom: 16 },
  room: { height: 60 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  white: { color: 'white' },
  grow: { flex: 1 },
  own: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 44,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 14,
    backgroundColor: '#FFFFFF33',
  },
  stats: {
    flexDirection: 'row',
    alignItems: 'stretch',
    paddingVertical: 12,
    borderRadius: 16,
    backgroundColor: '#00000059',
  },
  stat: { flex: 1, alignItems: 'center', justifyContent: 'flex-end', gap: 6 },
  divider: { width: 1, backgroundColor: '#FFFFFF40' },
  pressed: { opacity: 0.7 },
})
