import { useEffect } from 'react'
import { restoreUploads } from '@/Services/Uploads/postUploadService'
import { PostUploadNotificationCenter } from './PostUploadNotificationCenter'
import { watchUploadNotices } from './uploadNotices'

/** The uploads of the signed-in person, over all screens. */
export default function Uploads() {
  useEffect(() => {
    restoreUploads()
    return watchUploadNotices()
  }, [])
  return <PostUploadNotificationCenter />
}
