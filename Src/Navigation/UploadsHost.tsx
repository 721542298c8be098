import { lazy, Suspense } from 'react'
import { useHasSession } from '@/Core/Session/token'
import { importWithRetry } from '@/Platform/network/importWithRetry'
import { setUploadFeatures } from '@/Services/Uploads/uploadFeatures'
import { uploadFeatures } from './uploadFeatures'

setUploadFeatures(uploadFeatures)

const Uploads = lazy(() => importWithRetry(() => import('@/Presentation/Uploads/Uploads')))

export function UploadsHost() {
  if (!useHasSession()) return null
  return (
    <Suspense>
      <Uploads />
    </Suspense>
  )
}
