import type { ReactElement, ReactNode } from 'react'
import { ActorProvider, useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { PERSONAL } from '@/Core/ActiveProfile/selection'
import type { WithActor } from '@/Core/Navigation/routes'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { useTranslation } from '@/Presentation/Translations/translator'
import { toActivePage } from '@/Services/Profiles/ownProfile'
import { useMyPages } from './useMyPages'

interface ActAsProps {
  actor: NonNullable<WithActor['actsAs']>
  children: ReactNode
}

/** Renders the element as the given actor; unchanged if there is none. */
export const withActor = (actor: WithActor['actsAs'], element: ReactElement): ReactElement =>
  actor === undefined ? element : <ActAs actor={actor}>{element}</ActAs>

function ActAs({ actor, children }: ActAsProps) {
  if (actor === 'oneself') return <ActorProvider selection={PERSONAL}>{children}</ActorProvider>
  return <ActAsPage pageId={actor}>{children}</ActAsPage>
}

/** Renders the screen only after looking up the page: nothing may be done as the wrong actor. */
function ActAsPage({ pageId, children }: { pageId: number; children: ReactNode }) {
  const { t } = useTranslation()
  const { activeProfile } = useActiveProfile()
  const isActivePage = activeProfile.type === 'page' && activeProfile.page.id === pageId
  const pages = useMyPages(!isActivePage)
  if (isActivePage) return <ActorProvider selection={activeProfile}>{children}</ActorProvider>
  const page = pages.value?.find(({ id }) => id === pageId)
  if (page)
    return (
      <ActorProvider selection={{ type: 'page', page: toActivePage(page) }}>
        {children}
      </ActorProvider>
    )
  // The person no longer helps to run the page: keep the current actor.
  if (!pages.isLoading && !pages.problem) return children
  return (
    <ScreenFrame name="AsSide" title={t('profile.page')}>
      <Loaded record={{ ...pages, value: undefined }}>{() => null}</Loaded>
    </ScreenFrame>
  )
}
