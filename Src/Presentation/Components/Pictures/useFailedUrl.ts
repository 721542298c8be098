import { useEffect, useState } from 'react'
import { onReconnect } from '@/Platform/network/network'

/** The URL of a picture that failed to load. Forgets it when the connection is back. */
export function useFailedUrl() {
  const [failedUrl, setFailedUrl] = useState<string>()
  useEffect(() => {
    if (failedUrl !== undefined) return onReconnect(() => setFailedUrl(undefined))
  }, [failedUrl])
  return [failedUrl, setFailedUrl] as const
}
