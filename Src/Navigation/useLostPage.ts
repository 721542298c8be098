import { useEffect, useEffectEvent, useRef } from 'react'
import { type ActivePage, useActiveProfile } from '@/Core/ActiveProfile/ActiveProfile'
import { onForbidden } from '@/Core/Network'
import { afterFirstContent } from '@/Core/Session/startUp'
import { showAlert } from '@/Platform/dialogs/alert'
import { onAppState } from '@/Platform/frame/appState'
import { translator } from '@/Presentation/Translations/translator'
import { fetchMyPages } from '@/Services/Pages/ownPages'

const PAUSE_MS = 30_000

/**
 * Whoever may no longer act for a page becomes themselves again, and hears why: otherwise they would
 * meet empty lists and refusals that speak of something else.
 */
export function useLostPage(): void {
  const { activeProfile, setProfile } = useActiveProfile()
  const page = activeProfile.type === 'page' ? activeProfile.page : undefined
  const lookedAt = useRef(0)
  const leave = useEffectEvent((lost: ActivePage) => {
    // The person may have switched while the answer was on its way.
    if (page?.id !== lost.id) return
    setProfile({ type: 'personal' })
    const t = translator.texts()
    void showAlert(t('navigation.pageLost', { name: lost.name }), t('navigation.pageLostMessage'))
  })
  const look = useEffectEvent(async () => {
    if (!page || Date.now() - lookedAt.current < PAUSE_MS) return
    lookedAt.current = Date.now()
    const pages = await fetchMyPages().catch(() => undefined)
    if (pages && !pages.some(({ id }) => id === page.id)) leave(page)
  })
  const pageId = page?.id
  useEffect(() => {
    if (pageId === undefined) return
    const ends = [
      afterFirstContent(() => void look()),
      onForbidden(() => void look()),
      onAppState((state) => state === 'active' && void look()),
    ]
    return () => {
      for (const end of ends) end()
    }
  }, [pageId])
}
