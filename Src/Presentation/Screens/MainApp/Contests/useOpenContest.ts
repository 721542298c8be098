import { useAppNavigation } from '@/Core/Navigation/routes'
import type { Contest } from '@/Services/Contests/contest'

export function useOpenContest(contest: Contest): () => void {
  const navigation = useAppNavigation()
  return () =>
    navigation.navigate('ContestDetailsScreen', { contestId: contest.id, known: contest })
}
