import { lazy, Suspense, useEffect, useState } from 'react'
import { useHasSession } from '@/Core/Session/token'
import { importWithRetry } from '@/Platform/network/importWithRetry'
import { appVersion } from '@/Platform/phone/appVersion'
import { runWhenAppUnlocked } from '@/Services/AppLock/appLock'
import { fetchAppVersionConfig } from '@/Services/AppVersion/appVersion'
import { type VersionVerdict, versionVerdict } from '@/Services/AppVersion/versionVerdict'

const VersionNotice = lazy(() =>
  importWithRetry(() => import('@/Presentation/AppVersion/VersionNotice')),
)

const MAX_WAIT_MS = 5000

/** Checks the app's version once a person is signed in. Ignores a response that takes too long. */
function useVersionCheck(onVerdict: (verdict: VersionVerdict) => void) {
  const hasSession = useHasSession()
  useEffect(() => {
    if (!hasSession) return
    let isCancelled = false
    const timeout = setTimeout(() => {
      isCancelled = true
    }, MAX_WAIT_MS)
    const checkVersion = async () => {
      const verdict = versionVerdict(await fetchAppVersionConfig(), appVersion)
      clearTimeout(timeout)
      if (!verdict || isCancelled) return
      if (verdict.type === 'blocked') onVerdict(verdict)
      else runWhenAppUnlocked(() => !isCancelled && onVerdict(verdict))
    }
    void checkVersion()
    return () => {
      isCancelled = true
      clearTimeout(timeout)
    }
  }, [hasSession, onVerdict])
}

/** Covers the app with a notice: there is an update, or the app is blocked in this country. */
export function VersionCheckGate() {
  const [verdict, setVerdict] = useState<VersionVerdict>()
  useVersionCheck(setVerdict)
  return (
    verdict && (
      <Suspense>
        <VersionNotice verdict={verdict} />
      </Suspense>
    )
  )
}
