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

/** What is on a side of its own, if it has one. */
export const onSide = (side: OnSide['actsAs'], what: ReactElement): ReactElement =>
  side === undefined ? what : <AsSide side={side}>{what}</AsSide>

function AsSide({ side, children }: AsSideProps) {
  if (side === 'oneself') return <ActingAs side={PERSONAL}>{children}</ActingAs>
  return <AsPage pageId={side}>{children}</AsPage>
}

/** Nothing may happen in another name, so the screen waits until it is clear whose it is. */
function AsPage({ pageId, children }: { pageId: number; children: ReactNode }) {
  const { t } = useTranslation()
  const { activeProfile: elsewhere } = useActiveProfile()
  const isItAnyway = elsewhere.type === 'page' && elsewhere.page.id === pageId
  const pages = useMyPages(!isItAnyway)
  if (isItAnyway) return <ActingAs side={elsewhere}>{children}</ActingAs>
  const page = pages.value?.find(({ id }) => id === pageId)
  if (page) return <ActingAs side={{ type: 'page', page: activePageOf(page) }}>{children}</ActingAs>
  // Who no longer helps with the page sees what everybody sees.
  if (!pages.isLoading && !pages.problem) return children
  return (
    <ScreenFrame name="AsSide" title={t('profile.page')}>
      <Loaded record={{ ...pages, value: undefined }}>{() => null}</Loaded>
    </ScreenFrame>
  )
}
