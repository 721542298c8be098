import { useEffect } from 'react'
import { restoreUploads } from '@/Services/Uploads/uploadTasks'
import { UploadBanner } from './UploadBanner'
import { openPressedUploads, watchUploadNotices } from './uploadNotices'

/** The uploads of the signed-in person, over all screens. */
export default function Uploads() {
  useEffect(() => {
    restoreUploads()
    const ends = [watchUploadNotices(), openPressedUploads()]
    return () => {
      for (const end of ends) end()
    }
  }, [])
  return <UploadBanner />
}
