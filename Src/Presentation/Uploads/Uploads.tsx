import { useEffect } from 'react'
import { restoreUploads } from '@/Services/Uploads/postUploadService'
import { PostUploadNotificationCenter } from './PostUploadNotificationCenter'
import { watchUploadNotices } from './uploadNotices'

/** Restores the signed-in user's uploads and shows their progress over all screens. */
export default function Uploads() {
  useEffect(() => {
    restoreUploads()
    return watchUploadNotices()
  }, [])
  return <PostUploadNotificationCenter />
}
