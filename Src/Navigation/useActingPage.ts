import { useEffect, useEffectEvent } from 'react'
import { type ActivePage, useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { onForbidden } from '@/Core/Network'
import type { PageRecord } from '@/Core/types'
import { showAlert } from '@/Platform/dialogs/alert'
import { onAppState } from '@/Platform/frame/appState'
import { translator } from '@/Presentation/Translations/translator'
import { forgetChatsOfPage } from '@/Services/Messages/conversations'
import { fetchMyPages, useMyPage } from '@/Services/Pages/ownPages'
import { renewedPage } from '@/Services/Profiles/ownProfile'

/** Shortest time between access checks after refused requests, as several often fail at once. */
const AFTER_REFUSAL_MS = 3000
const AFTER_RETURN_MS = 30_000

/**
 * Keeps the page that the person acts as up to date, above all their permissions for it. If they
 * have lost access, switches back to their own profile and tells them why: otherwise they would see
 * empty lists and misleading errors.
 */
export function useActingPage(): void {
  const { activeProfile, setProfile } = useActiveProfile()
  const page = activeProfile.type === 'page' ? activeProfile.page : undefined
  const leave = useEffectEvent((lost: ActivePage) => {
    // The person may have switched to another profile while the request was in flight.
    if (page?.id !== lost.id) return
    const shown = appNavigationRef.isReady() ? appNavigationRef.getCurrentRoute()?.name : undefined
    if (shown === 'MessageThreadScreen') appNavigationRef.goBack()
    setProfile({ type: 'personal' })
    forgetChatsOfPage(lost.id)
    const t = translator.texts()
    void showAlert(t('navigation.pageLost', { name: lost.name }), t('navigation.pageLostMessage'))
  })
  const checkAccess = useEffectEvent(async () => {
    if (!page) return
    const pages = await fetchMyPages().catch(() => undefined)
    if (pages && !pages.some(({ id }) => id === page.id)) leave(page)
  })
  const pageId = page?.id
  useEffect(() => {
    if (pageId === undefined) return
    let lookedAt = 0
    let isLooking = false
    let next: ReturnType<typeof setTimeout> | undefined
    const lookNow = async () => {
      next = undefined
      lookedAt = Date.now()
      isLooking = true
      await checkAccess()
      isLooking = false
    }
    void lookNow()
    const ends = [
      () => clearTimeout(next),
      onForbidden(() => {
        // Ignore refusals during the access check: its own refusal would start the next check.
        if (isLooking) return
        const waitMs = Math.max(0, lookedAt + AFTER_REFUSAL_MS - Date.now())
        next ??= setTimeout(lookNow, waitMs)
      }),
      onAppState((state) => {
        if (state === 'active' && Date.now() - lookedAt >= AFTER_RETURN_MS) void lookNow()
      }),
    ]
    return () => {
      for (const end of ends) end()
    }
  }, [pageId])

  // Updates the acting page whenever any part of the app reloads the list of pages.
  const record = useMyPage(pageId ?? null)
  const renew = useEffectEvent((latest: PageRecord) => {
    if (page?.id !== latest.id) return
    const now = renewedPage(page, latest)
    if (now !== page) setProfile({ type: 'page', page: now })
  })
  useEffect(() => {
    if (record) renew(record)
  }, [record])
}
