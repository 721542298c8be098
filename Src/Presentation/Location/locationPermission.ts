import { useEffect, useState } from 'react'
import { askPermission, type PermissionState, permission } from '@/Platform/phone/permissions'

export type LocationPermission = 'checking' | 'granted' | 'denied'

const answerOf = (state: PermissionState) => (state === 'granted' ? 'granted' : 'denied')

/** Whether the app may read where the phone is. Neither operation fails. */
export function useLocationPermission() {
  const [status, setStatus] = useState<LocationPermission>('checking')

  const checkStatus = async () => {
    const answer = answerOf(await permission('location'))
    setStatus(answer)
    return answer
  }

  const requestPermission = async () => {
    setStatus('checking')
    const answer = answerOf(await askPermission('location'))
    setStatus(answer)
    return answer
  }

  useEffect(() => {
    permission('location').then((state) => setStatus(answerOf(state)))
  }, [])

  return { status, hasPermission: status === 'granted', checkStatus, requestPermission }
}
