import type { ReactNode } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useTranslation } from '@/Presentation/Translations/translator'
import { hasPagePermission } from '@/Services/Profiles/profile'
import { useMyPages } from './useMyPages'

/** The title and the text shown instead of the screen, by the missing permission. */
const NOTICE_TEXTS = {
  can_create_posts: ['pageAccess.noPosting', 'pageAccess.noPostingMessage'],
  can_manage_messages: ['pageAccess.noMessages', 'pageAccess.noMessagesMessage'],
} as const

interface PermissionGateProps {
  /** The permission that the screen requires. */
  permission: keyof typeof NOTICE_TEXTS
  /** The route name of the wrapped screen. */
  name: string
  title: string
  onBack?(): void
  children: ReactNode
}

/**
 * Wraps a composer or a list that needs a page permission. People without it see a notice, not an
 * empty list or a form that they cannot send. Renders at once with the permissions known so far.
 */
export function PermissionGate({ permission, children, ...frame }: PermissionGateProps) {
  const { t } = useTranslation()
  const { isPage, pageId, name: pageName, rights: knownRights } = useActor()
  const pages = useMyPages(isPage)
  useRefetchOnFocus(pages.refetch)
  const actingPage = isPage ? pages.value?.find(({ id }) => id === pageId) : undefined
  const isAllowed = actingPage ? hasPagePermission(actingPage, permission) : knownRights[permission]
  if (isAllowed) return children
  const [title, message] = NOTICE_TEXTS[permission]
  return (
    <ScreenFrame {...frame}>
      <LoadNotice
        icon="lock-closed-outline"
        title={t(title, { page: pageName })}
        message={t(message)}
      />
    </ScreenFrame>
  )
}
