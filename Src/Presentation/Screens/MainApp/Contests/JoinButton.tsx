import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { useNow } from '@/Presentation/Hooks/useNow'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Contest } from '@/Services/Contests/contest'
import { hasEnded } from '@/Services/Contests/contestRules'
import { useIsEntryPending } from '@/Services/Contests/entryOnItsWay'
import { getContestViewerPositionLabel } from './contestTexts'
import { openContestComposer } from './openContestComposer'
import { useOpenContest } from './useOpenContest'

interface JoinButtonProps {
  contest: Contest
  label: string
  isOnCover?: boolean
}

/**
 * Opens the composer for an entry. Once the viewer has entered, the button shows their position, if
 * known, and opens the contest.
 */
export function JoinButton({ contest, label, isOnCover }: JoinButtonProps) {
  const { t, language } = useTranslation()
  const { pageId } = useActor()
  const openContest = useOpenContest(contest)
  const isEntryPending = useIsEntryPending(contest.id, pageId)
  const isOver = hasEnded(contest.endDate, useNow())
  const positionLabel = getContestViewerPositionLabel(contest, t, language)
  if (positionLabel || contest.viewerEntryPostId || isEntryPending)
    return <SmallButton label={positionLabel ?? t('contest.entered')} onPress={openContest} />
  if (isOver) return null
  return (
    <SmallButton
      label={label}
      isMain={!isOnCover}
      isOutline={!isOnCover}
      onPress={() => openContestComposer(contest)}
    />
  )
}
