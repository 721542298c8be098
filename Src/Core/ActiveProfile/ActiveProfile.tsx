import { createSelector } from '@reduxjs/toolkit'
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
import { shallowEqual } from 'react-redux'
import { personId } from '@/Core/person'
import { type RootState, useTypedSelector } from '@/Core/Store/store'
import { type Actor, createActor, readPersonFields } from './actor'
import {
  type ActiveProfileSelection,
  clearActiveProfileSelection,
  getActiveProfileSelection,
  PERSONAL,
  setActiveProfileSelection,
} from './selection'

export type { Actor } from './actor'
export type { ActivePage, ActiveProfileSelection } from './selection'

interface ActiveProfileContext {
  activeProfile: ActiveProfileSelection
  isPageMode: boolean
  /** Only while acting as a page. */
  pageId?: number
  setProfile: (selection: ActiveProfileSelection) => void
  /** Reloads the selected profile from storage. */
  refresh: () => Promise<void>
  actor: Actor
}

const selectPersonFields = createSelector(({ user }: RootState) => user.user, readPersonFields)

function buildContext(
  activeProfile: ActiveProfileSelection,
  person: ReturnType<typeof readPersonFields>,
) {
  const actor = createActor(person, activeProfile.type === 'page' ? activeProfile.page : undefined)
  const { isPage: isPageMode, pageId } = actor
  return { activeProfile, isPageMode, pageId, actor }
}

const Context = createContext<ActiveProfileContext>({
  activeProfile: PERSONAL,
  isPageMode: false,
  setProfile: () => {},
  refresh: async () => {},
  actor: createActor(readPersonFields(null)),
})

/** Provides the current actor to the whole app. */
export function ActiveProfileProvider({ children }: PropsWithChildren) {
  const isLoading = useTypedSelector(({ user }) => user.isLoading)
  const owner = useTypedSelector(({ user }) => (user.token ? personId(user.user) : null))

  // Stored with its owner, or the next user would act as the previous one's page for one render.
  const [choice, setChoice] = useState({ owner, selection: PERSONAL })
  const activeProfile = choice.owner === owner ? choice.selection : PERSONAL

  /** Incremented by each choice and each storage read, so that older reads are ignored. */
  const latestVersion = useRef(0)

  const refresh = useCallback(async () => {
    latestVersion.current += 1
    const version = latestVersion.current
    const selection = await getActiveProfileSelection(owner)
    if (version !== latestVersion.current) return
    setChoice((prev) =>
      prev.owner === owner && prev.selection === selection ? prev : { owner, selection },
    )
  }, [owner])

  const setProfile = useCallback(
    (selection: ActiveProfileSelection) => {
      latestVersion.current += 1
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

  // Keep the context value unless something changed: a new one re-renders every card of a list.
  const person = useTypedSelector(selectPersonFields, shallowEqual)
  const value = useMemo(() => {
    return { ...buildContext(activeProfile, person), setProfile, refresh }
  }, [activeProfile, person, setProfile, refresh])
  return <Context value={value}>{children}</Context>
}

/** Sets another actor for its children: the user themselves, or one of their pages. */
export function ActorProvider({
  selection,
  children,
}: PropsWithChildren<{ selection: ActiveProfileSelection }>) {
  const parentContext = useActiveProfile()
  const person = useTypedSelector(selectPersonFields, shallowEqual)
  const value = useMemo(
    () => ({ ...parentContext, ...buildContext(selection, person) }),
    [parentContext, selection, person],
  )
  return <Context value={value}>{children}</Context>
}

/** The selected profile, for components that show or change it. Others use `useActor`. */
export const useActiveProfile = (): ActiveProfileContext => useContext(Context)

/** The current actor: use it for everything that somebody does, owns or sees as their own. */
export const useActor = (): Actor => useContext(Context).actor
