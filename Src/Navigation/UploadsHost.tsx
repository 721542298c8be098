import { lazy, Suspense, useEffect, useState } from 'react'
import { afterFirstContent } from '@/Core/Session/startUp'
import { useHasSession } from '@/Core/Session/token'
import { loadedCode } from '@/Platform/network/loadedCode'
import { setUploadFeatures } from '@/Services/Uploads/uploadFeatures'
import { uploadsOfFeatures } from './uploadsOfFeatures'

setUploadFeatures(uploadsOfFeatures)

const Uploads = lazy(() => loadedCode(() => import('@/Presentation/Uploads/Uploads')))

/** Uploads take no time from the start of the app. */
export function UploadsHost() {
  const hasSession = useHasSession()
  const [isDue, setDue] = useState(false)
  useEffect(() => afterFirstContent(() => setDue(true)), [])
  if (!hasSession || !isDue) return null
  return (
    <Suspense>
      <Uploads />
    </Suspense>
  )
}
