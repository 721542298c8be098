import { useEffect, useEffectEvent } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { isNotFound } from '@/Core/Network'
import { useHasSession } from '@/Core/Session/token'
import { useOnNotification } from '@/Presentation/Loading/useOnNotification'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { usePostChanges } from '@/Presentation/Post/Engagement/usePostCallbacks'
import { normalizeContest } from '@/Services/Contests/contest'
import { fetchContestById, fetchContestLeaderboard } from '@/Services/Contests/contests'
import { useIsEntryPending, useOnContestChange } from '@/Services/Contests/entryOnItsWay'
import { onVoteChange } from '@/Services/Contests/vote'

/** Notifications after which a contest may have changed. */
export const CONTEST_NOTIFICATIONS = /^CONTEST_/

const nullIfNotFound = (error: unknown): null => {
  if (isNotFound(error)) return null
  throw error
}

/**
 * A contest with its ranking and the viewer's own entry. `preview`: the contest as the previous
 * screen showed it, for use until it has loaded.
 */
export function useContest(contestId: string, preview: unknown) {
  const hasSession = useHasSession()
  const { pageId } = useActor()
  const recordKey = `${contestId} ${hasSession} ${pageId}`
  const { value, ...contest } = useRecord(recordKey, {
    getCached: () => normalizeContest(preview),
    load: () => fetchContestById(contestId, pageId).catch(nullIfNotFound),
  })
  const ranking = useRecord(recordKey, { load: () => fetchContestLeaderboard(contestId, pageId) })
  usePostChanges((changePosts) =>
    ranking.change((current) => {
      const entries = changePosts(current.entries)
      return entries === current.entries ? current : { ...current, entries }
    }),
  )
  const invalidate = () => {
    void contest.invalidate()
    void ranking.invalidate()
  }
  useRefetchOnFocus(() => Promise.all([contest.refetch(), ranking.refetch()]))
  useOnNotification(CONTEST_NOTIFICATIONS, invalidate)
  useOnContestChange(invalidate)
  // A vote from another screen may be in flight when the user returns: refetch once it is counted.
  const navigation = useAppNavigation()
  const onVote = useEffectEvent(() => {
    if (navigation.isFocused()) void ranking.invalidate()
  })
  useEffect(() => onVoteChange(() => onVote()), [])
  const isEntryPending = useIsEntryPending(contestId, pageId)

  const viewerPosition = value?.viewerPosition ?? ranking.value?.viewerPosition
  const viewerEntryPostId = value?.viewerEntryPostId ?? ranking.value?.viewerEntryPostId
  return {
    ...contest,
    value: value && { ...value, viewerPosition, viewerEntryPostId },
    ranking,
    isEntryPending,
    refreshAll() {
      void contest.refresh()
      void ranking.refresh()
    },
    /** False during the first load: `preview` may not say whether the viewer has an entry. */
    mayEnter:
      !contest.isLoading &&
      !ranking.isLoading &&
      !(viewerPosition || viewerEntryPostId || isEntryPending),
  }
}

export type ContestState = ReturnType<typeof useContest>
