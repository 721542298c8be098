import { useEffect, useState } from 'react'
import { afterFirstContent } from '@/Core/Session/startUp'
import { UploadsHost } from './UploadsHost'
import { useActingPageSync } from './useActingPageSync'
import { useBackgroundTasks } from './useBackgroundTasks'
import { useGlobalPresenceSocket } from './useGlobalPresenceSocket'
import { VersionCheckGate } from './VersionCheckGate'

/** Starts work that can wait a little, so that it does not slow down the first screen. */
export function DeferredBackgroundWork() {
  const [isDue, setDue] = useState(false)
  useEffect(() => afterFirstContent(() => setDue(true)), [])
  return isDue && <BackgroundWork />
}

function BackgroundWork() {
  useGlobalPresenceSocket()
  useBackgroundTasks()
  useActingPageSync()
  return (
    <>
      <UploadsHost />
      <VersionCheckGate />
    </>
  )
}
