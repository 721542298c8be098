import { useEffect, useState } from 'react'
import { afterFirstContent } from '@/Core/Session/startUp'
import { UploadsHost } from './UploadsHost'
import { useGlobalPresenceSocket } from './useGlobalPresenceSocket'
import { useLostPage } from './useLostPage'
import { useSessionSteps } from './useSessionSteps'
import { VersionCheckGate } from './VersionCheckGate'

/** What takes no time from the start: all of it waits until the person has something to look at. */
export function AfterStart() {
  const [isDue, setDue] = useState(false)
  useEffect(() => afterFirstContent(() => setDue(true)), [])
  return isDue && <AtWork />
}

function AtWork() {
  useGlobalPresenceSocket()
  useSessionSteps()
  useLostPage()
  return (
    <>
      <UploadsHost />
      <VersionCheckGate />
    </>
  )
}
