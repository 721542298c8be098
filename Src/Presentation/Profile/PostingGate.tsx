import type { ReactNode } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { useReturn } from '@/Presentation/Loading/useReturn'
import { useTranslation } from '@/Presentation/Translations/translator'
import { mayFor } from '@/Services/Profiles/profile'
import { useMyPages } from './useMyPages'

interface PostingGateProps {
  /** Of the screen within. */
  name: string
  title: string
  onBack?(): void
  children: ReactNode
}

/**
 * Around a composer: who may not post for the page that they act as learns it before they make
 * anything. Nobody waits for the answer.
 */
export function PostingGate({ children, ...frame }: PostingGateProps) {
  const { t } = useTranslation()
  const { isPage, pageId, name: page, rights: known } = useActor()
  const pages = useMyPages(isPage)
  useReturn(pages.renew)
  const acting = isPage ? pages.value?.find(({ id }) => id === pageId) : undefined
  const may = acting ? mayFor(acting, 'can_create_posts') : known.can_create_posts
  if (may) return children
  return (
    <ScreenFrame {...frame}>
      <LoadNotice
        icon="lock-closed-outline"
        title={t('pageAccess.noPosting', { page })}
        message={t('pageAccess.noPostingMessage')}
      />
    </ScreenFrame>
  )
}
