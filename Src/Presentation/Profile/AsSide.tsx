import type { ReactElement, ReactNode } from 'react'
import { ActingAs, useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { PERSONAL } from '@/Core/ActiveProfile/selection'
import type { OnSide } from '@/Core/Navigation/routes'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { useTranslation } from '@/Presentation/Translations/translator'
import { activePageOf } from '@/Services/Profiles/ownProfile'
import { useMyPages } from './useMyPages'

interface AsSideProps {
  side: NonNullable<OnSide['actsAs']>
  children: ReactNode
}

/** Renders `what` as the given actor; unchanged if there is none. */
export const onSide = (side: OnSide['actsAs'], what: ReactElement): ReactElement =>
  side === undefined ? what : <AsSide side={side}>{what}</AsSide>

function AsSide({ side, children }: AsSideProps) {
  if (side === 'oneself') return <ActingAs side={PERSONAL}>{children}</ActingAs>
  return <AsPage pageId={side}>{children}</AsPage>
}

/** Renders the screen only after looking up the page: nothing may be done as the wrong actor. */
function AsPage({ pageId, children }: { pageId: number; children: ReactNode }) {
  const { t } = useTranslation()
  const { activeProfile: elsewhere } = useActiveProfile()
  const isItAnyway = elsewhere.type === 'page' && elsewhere.page.id === pageId
  const pages = useMyPages(!isItAnyway)
  if (isItAnyway) return <ActingAs side={elsewhere}>{children}</ActingAs>
  const page = pages.value?.find(({ id }) => id === pageId)
  if (page) return <ActingAs side={{ type: 'page', page: activePageOf(page) }}>{children}</ActingAs>
  // The person no longer helps to run the page: keep the current actor.
  if (!pages.isLoading && !pages.problem) return children
  return (
    <ScreenFrame name="AsSide" title={t('profile.page')}>
      <Loaded record={{ ...pages, value: undefined }}>{() => null}</Loaded>
    </ScreenFrame>
  )
}
