import { useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { useHasSession } from '@/Core/Session/token'
import { useTypedSelector } from '@/Core/Store/store'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useMyPages } from '@/Presentation/Profile/useMyPages'
import { hasPagePermission } from '@/Services/Profiles/profile'

/** In whose name the viewer can hold a contest: their own, or that of a page they run. */
export function useContestHosts() {
  const hasSession = useHasSession()
  const { pageId, activeProfile } = useActiveProfile()
  const isPersonVerified = useTypedSelector(({ user }) => user.user?.is_verified === true)
  const pages = useMyPages(hasSession)
  // They may come back from having a page verified, or from making one.
  useRefetchOnFocus(pages.refetch)
  const own = (pages.value ?? []).filter((page) => hasPagePermission(page, 'full_access'))
  const actingPage = own.find(({ id }) => id === pageId)
  const hostPage = actingPage?.is_verified ? actingPage : undefined
  return {
    isPersonVerified,
    actingPage,
    /** The name of the page that they act as, where they may not do everything for it. */
    closedPage:
      pages.value && !actingPage && activeProfile.type === 'page'
        ? activeProfile.page.name
        : undefined,
    /** The page that will hold the contest; otherwise the person does. */
    hostPage,
    mayHost: isPersonVerified || hostPage !== undefined,
    verifiedPages: own.filter((page) => page.is_verified),
    isLoading: pages.isLoading && !pages.value,
  }
}

export type ContestHosts = ReturnType<typeof useContestHosts>
