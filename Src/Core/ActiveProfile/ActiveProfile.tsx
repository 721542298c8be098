import {
  createContext,
  type PropsWithChildren,
  useCallback,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { personId } from '@/Core/person'
import { useTypedSelector } from '@/Core/Store/store'
import {
  type ActiveProfileSelection,
  clearActiveProfileSelection,
  getActiveProfileSelection,
  PERSONAL,
  setActiveProfileSelection,
} from './selection'

export type { ActivePage, ActiveProfileSelection } from './selection'

export interface ActiveProfileContext {
  activeProfile: ActiveProfileSelection
  isPageMode: boolean
  /** Only while acting as a page. */
  pageId?: number
  setProfile: (selection: ActiveProfileSelection) => void
  /** Reads the stored choice again. */
  refresh: () => Promise<void>
}

const Context = createContext<ActiveProfileContext>({
  activeProfile: PERSONAL,
  isPageMode: false,
  setProfile: () => {},
  refresh: async () => {},
})

function pageIdOf(selection: ActiveProfileSelection): number | undefined {
  if (selection.type !== 'page') return undefined
  const { id, page_id } = selection.page
  return id ?? (page_id ? Number(page_id) : undefined)
}

/** Holds who the person acts as, for the whole interface. */
export function ActiveProfileProvider({ children }: PropsWithChildren) {
  const isLoading = useTypedSelector(({ user }) => user.isLoading)
  const owner = useTypedSelector(({ user }) => (user.token ? personId(user.user) : null))

  // The choice carries its owner, so that nobody acts as another person's page for even one draw.
  const [choice, setChoice] = useState({ owner, selection: PERSONAL })
  const activeProfile = choice.owner === owner ? choice.selection : PERSONAL

  /** Number of the newest choice: what was read from the store before it comes too late. */
  const newest = useRef(0)

  const refresh = useCallback(async () => {
    newest.current += 1
    const own = newest.current
    const selection = await getActiveProfileSelection(owner)
    if (own !== newest.current) return
    setChoice((now) =>
      now.owner === owner && now.selection === selection ? now : { owner, selection },
    )
  }, [owner])

  const setProfile = useCallback(
    (selection: ActiveProfileSelection) => {
      newest.current += 1
      setChoice({ owner, selection })
      void setActiveProfileSelection(selection, owner)
    },
    [owner],
  )

  useEffect(() => {
    if (isLoading) return
    if (owner) void refresh()
    else void clearActiveProfileSelection()
  }, [isLoading, owner, refresh])

  const value = useMemo(
    () => ({
      activeProfile,
      isPageMode: activeProfile.type === 'page',
      pageId: pageIdOf(activeProfile),
      setProfile,
      refresh,
    }),
    [activeProfile, setProfile, refresh],
  )
  return <Context value={value}>{children}</Context>
}

export const useActiveProfile = (): ActiveProfileContext => useContext(Context)
