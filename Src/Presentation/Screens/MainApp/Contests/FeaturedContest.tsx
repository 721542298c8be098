import { useIsFocused } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Skeleton } from '@/Presentation/Components/Cards/Skeleton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Contest } from '@/Services/Contests/contest'
import { ContestCover, Host, Pill, TimeLeft } from './contestParts'
import { getContestAllowedTypeLabel, getContestDeadlineLabel } from './contestTexts'
import { JoinButton } from './JoinButton'
import { useOpenContest } from './useOpenContest'

const [ROTATE_MS, IGNORE_PRESS_MS] = [4500, 500]

/** False for a moment after the contest has changed: a press may be meant for the previous one. */
function useIsSettled(id?: string): boolean {
  const [settledId, setSettledId] = useState(id)
  useEffect(() => {
    const timer = setTimeout(() => setSettledId(id), IGNORE_PRESS_MS)
    return () => clearTimeout(timer)
  }, [id])
  return settledId === id
}

/** Shows the live contests in turn, each for a few seconds. A contest stays while it is touched. */
export function FeaturedContest({ contests }: { contests: readonly Contest[] }) {
  const palette = useDravikTheme()
  const isFocused = useIsFocused()
  const [shownId, setShownId] = useState(contests[0]?.id)
  const [isTouched, setTouched] = useState(false)
  const index = Math.max(
    0,
    contests.findIndex(({ id }) => id === shownId),
  )
  const contest = contests[index]
  const nextId = contests[(index + 1) % contests.length]?.id
  const canRotate = isFocused && !isTouched && contests.length > 1
  useEffect(() => {
    if (!canRotate) return
    const timer = setTimeout(() => setShownId(nextId), ROTATE_MS)
    return () => clearTimeout(timer)
  }, [canRotate, nextId])
  const isSettled = useIsSettled(contest?.id)
  if (!contest) return null
  return (
    <>
      <View
        onTouchStart={() => setTouched(true)}
        onTouchEnd={() => setTouched(false)}
        onTouchCancel={() => setTouched(false)}
        style={{ pointerEvents: isSettled ? 'auto' : 'none' }}
      >
        {/* The `key` cancels a press if the contest changes: it must not open the next one. */}
        <FeaturedCard key={contest.id} contest={contest} />
      </View>
      {contests.length > 1 && (
        <View role="radiogroup" style={styles.dots}>
          {contests.map(({ id, title }, i) => (
            <Pressable
              key={id}
              role="radio"
              aria-label={title}
              aria-checked={i === index}
              hitSlop={{ top: 12, bottom: 12, left: 4, right: 4 }}
              onPress={() => setShownId(id)}
              style={[
                styles.dot,
                { backgroundColor: palette.dark ? palette.base_500 : '#CBD5E1' },
                i === index && [styles.activeDot, { backgroundColor: palette.primary }],
              ]}
            />
          ))}
        </View>
      )}
    </>
  )
}

/** Limited on short phones, so that the contests below the card stay in view. */
function useCardHeight(): number {
  const { RWidth, RHeight } = useResponsiveSize()
  return Math.min(RWidth * 1.03, RHeight * 0.6)
}

/** A placeholder as large as the featured contest, shown while the contests load. */
export function FeaturedPlaceholder() {
  const height = useCardHeight()
  return (
    <>
      <Skeleton width="100%" height={height} borderRadius={styles.card.borderRadius} />
      <View style={styles.dots} />
    </>
  )
}

function FeaturedCard({ contest }: { contest: Contest }) {
  const { t, language } = useTranslation()
  const height = useCardHeight()
  const openContest = useOpenContest(contest)
  const { title, description, coverImage, endDate } = contest
  const deadline = getContestDeadlineLabel(endDate, t, language)
  return (
    <Pressable
      role="link"
      aria-label={joinTexts(title, description, deadline)}
      onPress={openContest}
      style={[styles.card, { height }]}
    >
      <ContestCover url={coverImage} />
      <View style={styles.row}>
        <TimeLeft endDate={endDate} />
        <Pill text={getContestAllowedTypeLabel(contest, t)} />
      </View>
      <View style={styles.texts}>
        <Host contest={contest} line={t('contest.challengeHost')} isOnCover />
        <CommonTypography
          variant="subHeading2"
          fontFamily="Bold"
          numberOfLines={2}
          textStyle={styles.white}
        >
          {title || t('contest.untitled')}
        </CommonTypography>
        {!!description && (
          <CommonTypography variant="semiRegular" numberOfLines={3} textStyle={styles.white}>
            {description}
          </CommonTypography>
        )}
        <View style={styles.row}>
          <CommonTypography variant="small" textStyle={[styles.white, styles.grow]}>
            {deadline}
          </CommonTypography>
          <JoinButton contest={contest} label={t('contest.joinChallenge')} isOnCover />
        </View>
      </View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  card: { justifyContent: 'space-between', padding: 16, borderRadius: 28, overflow: 'hidden' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  texts: { gap: 8 },
  white: { color: 'white' },
  grow: { flex: 1 },
  dots: { flexDirection: 'row', justifyContent: 'center', gap: 6, minHeight: 8 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  activeDot: { width: 22 },
})
