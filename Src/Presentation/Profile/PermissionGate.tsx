import type { ReactNode } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useTranslation } from '@/Presentation/Translations/translator'
import { hasPagePermission } from '@/Services/Profiles/profile'
import { useMyPages } from './useMyPages'

/** How a closed screen says what is missing. */
const CLOSED = {
  can_create_posts: ['pageAccess.noPosting', 'pageAccess.noPostingMessage'],
  can_manage_messages: ['pageAccess.noMessages', 'pageAccess.noMessagesMessage'],
} as const

interface PermissionGateProps {
  /** Without which nothing can be done here. */
  right: keyof typeof CLOSED
  /** Of the screen within. */
  name: string
  title: string
  onBack?(): void
  children: ReactNode
}

/**
 * Around a composer or a list that whoever helps with a page may not have the right to: they learn it
 * before they make anything, and in place of an empty list. Nobody waits for the answer.
 */
export function PermissionGate({ right, children, ...frame }: PermissionGateProps) {
  const { t } = useTranslation()
  const { isPage, pageId, name: page, rights: known } = useActor()
  const pages = useMyPages(isPage)
  useRefetchOnFocus(pages.refetch)
  const acting = isPage ? pages.value?.find(({ id }) => id === pageId) : undefined
  const may = acting ? hasPagePermission(acting, right) : known[right]
  if (may) return children
  const [title, message] = CLOSED[right]
  return (
    <ScreenFrame {...frame}>
      <LoadNotice icon="lock-closed-outline" title={t(title, { page })} message={t(message)} />
    </ScreenFrame>
  )
}
