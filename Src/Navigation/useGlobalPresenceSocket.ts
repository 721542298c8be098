import { useEffect } from 'react'
import { personId } from '@/Core/person'
import { useHasSession } from '@/Core/Session/token'
import { useTypedSelector } from '@/Core/Store/store'
import { openPresence } from '@/Services/Auth/presenceSocket'
import { showApprovalPrompt } from './approvalPrompt'

/** Keeps the socket open that shows the person as online and reports sign-ins on new devices. */
export function useGlobalPresenceSocket(): void {
  const hasSession = useHasSession()
  const userId = useTypedSelector((state) => personId(state.user.user))
  useEffect(() => {
    if (!hasSession || !userId) return
    return openPresence(userId, (approval) => showApprovalPrompt(approval, userId))
  }, [hasSession, userId])
}
