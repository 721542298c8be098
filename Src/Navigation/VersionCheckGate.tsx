import { lazy, Suspense, useEffect, useState } from 'react'
import { useHasSession } from '@/Core/Session/token'
import { importWithRetry } from '@/Platform/network/importWithRetry'
import { appVersion } from '@/Platform/phone/appVersion'
import { onceUnlocked } from '@/Services/AppLock/appLock'
import { fetchAppVersionConfig } from '@/Services/AppVersion/appVersion'
import { type VersionVerdict, versionVerdict } from '@/Services/AppVersion/versionVerdict'

const VersionNotice = lazy(() =>
  importWithRetry(() => import('@/Presentation/AppVersion/VersionNotice')),
)

const LONGEST_WAIT_MS = 5000

/** Checks the app's version once a person is signed in. Ignores a response that takes too long. */
function useVerdict(onVerdict: (verdict: VersionVerdict) => void) {
  const hasSession = useHasSession()
  useEffect(() => {
    if (!hasSession) return
    let isOver = false
    const patience = setTimeout(() => {
      isOver = true
    }, LONGEST_WAIT_MS)
    const ask = async () => {
      const verdict = versionVerdict(await fetchAppVersionConfig(), appVersion)
      clearTimeout(patience)
      if (!verdict || isOver) return
      if (verdict.type === 'blocked') onVerdict(verdict)
      else onceUnlocked(() => !isOver && onVerdict(verdict))
    }
    void ask()
    return () => {
      isOver = true
      clearTimeout(patience)
    }
  }, [hasSession, onVerdict])
}

/** Covers the app with a notice: there is an update, or the app is blocked in this country. */
export function VersionCheckGate() {
  const [verdict, setVerdict] = useState<VersionVerdict>()
  useVerdict(setVerdict)
  return (
    verdict && (
      <Suspense>
        <VersionNotice verdict={verdict} />
      </Suspense>
    )
  )
}
