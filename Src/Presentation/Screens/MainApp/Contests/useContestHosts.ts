import { useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { useHasSession } from '@/Core/Session/token'
import { useTypedSelector } from '@/Core/Store/store'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useMyPages } from '@/Presentation/Profile/useMyPages'
import { hasPagePermission } from '@/Services/Profiles/profile'

/** Who the viewer can host a contest as: themselves, or a page that they run. */
export function useContestHosts() {
  const hasSession = useHasSession()
  const { pageId, activeProfile } = useActiveProfile()
  const isPersonVerified = useTypedSelector(({ user }) => user.user?.is_verified === true)
  const pages = useMyPages(hasSession)
  // The person may come back from creating a page or from getting one verified.
  useRefetchOnFocus(pages.refetch)
  const managedPages = (pages.value ?? []).filter((page) => hasPagePermission(page, 'full_access'))
  const actingPage = managedPages.find(({ id }) => id === pageId)
  const hostPage = actingPage?.is_verified ? actingPage : undefined
  return {
    isPersonVerified,
    actingPage,
    /** The name of the page that the person acts as, if they lack full access to it. */
    restrictedPageName:
      pages.value && !actingPage && activeProfile.type === 'page'
        ? activeProfile.page.name
        : undefined,
    /** The page that will host the contest; `undefined`: the person will, if verified. */
    hostPage,
    mayHost: isPersonVerified || hostPage !== undefined,
    verifiedPages: managedPages.filter((page) => page.is_verified),
    isLoading: pages.isLoading && !pages.value,
  }
}

export type ContestHosts = ReturnType<typeof useContestHosts>
