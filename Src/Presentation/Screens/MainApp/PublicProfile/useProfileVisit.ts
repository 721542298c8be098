import { useFocusEffect } from '@react-navigation/native'
import { useCallback } from 'react'
import { useHasSession } from '@/Core/Session/token'
import { recordActivityEvent } from '@/Services/Activity/activityQueue'

/** Reports how long the viewer looked at somebody's profile. */
export function useProfileVisit(userId: string | undefined): void {
  const hasSession = useHasSession()
  useFocusEffect(
    useCallback(() => {
      if (!userId || !hasSession) return
      const start = Date.now()
      return () => {
        const watchTimeSeconds = Math.max(1, Math.round((Date.now() - start) / 1000))
        recordActivityEvent({
          targetUserId: userId,
          activityType: 'PROFILE_VISIT',
          watchTimeSeconds,
        })
      }
    }, [userId, hasSession]),
  )
}
