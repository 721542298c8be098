import { useEffect, useState } from 'react'
import { afterFirstContent } from '@/Core/Session/startUp'
import { UploadsHost } from './UploadsHost'
import { useActingPage } from './useActingPage'
import { useGlobalPresenceSocket } from './useGlobalPresenceSocket'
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
  useActingPage()
  return (
    <>
      <UploadsHost />
      <VersionCheckGate />
    </>
  )
}
