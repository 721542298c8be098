import { API_ENDPOINTS, getDeviceIdentityHeaders, serverUrl } from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'
import { resumableUploader } from '@/Platform/phone/ownModules'
import { UploadError } from './uploadProblem'
import { asciiName, type SendPart } from './uploadSession'

const MIB = 1024 * 1024
const MS_PER_MIB = 60_000
const [MIN_STALL_MS, MAX_STALL_MS] = [120_000, 600_000]

/** How long to wait for progress before the upload counts as stuck. */
const computeNativeUploadStallTimeoutMs = (chunkSize: number): number =>
  Math.min(MAX_STALL_MS, Math.max(MIN_STALL_MS, Math.ceil(chunkSize / MIB) * MS_PER_MIB))

/**
 * Returns a function that uploads the rest of a video in native code; `undefined` if the build
 * lacks that module: videos are then sent like other files.
 */
export function nativeUpload(): SendPart | undefined {
  const module = resumableUploader()
  const upload = module?.uploadFileToSession?.bind(module)
  if (!module || !upload) return undefined
  return async ({ id, offset, chunkSize }, file, signal, onSent) => {
    const uploadId = `${id}:${offset}`
    const extraHeaders = {
      ...(await getDeviceIdentityHeaders()),
      'upload-file-name': asciiName(file.name),
      'upload-length': String(file.size),
    }
    let rejectUpload = () => {}
    const stalled = new Promise<never>((_, reject) => {
      rejectUpload = () => reject(new UploadError('stuck'))
    })
    const startTimer = () => setTimeout(rejectUpload, computeNativeUploadStallTimeoutMs(chunkSize))
    let timer = startTimer()
    const unsubscribe = module.onProgress((progress) => {
      if (progress.uploadId !== uploadId) return
      clearTimeout(timer)
      timer = startTimer()
      onSent(Math.max(0, progress.uploadedBytes ?? 0))
    })
    signal.addEventListener('abort', rejectUpload)
    try {
      const request = {
        uploadId,
        sessionId: id,
        filePath: file.address,
        baseUrl: serverUrl(API_ENDPOINTS.uploads.sessions),
        authToken: currentToken() ?? '',
        extraHeaders,
        chunkSize,
        uploadedBytes: offset,
        fileSize: file.size,
      }
      // A native upload cannot be cancelled: if it is stuck or aborted, its result is ignored.
      const { uploadedBytes } = await Promise.race([upload(request), stalled])
      return uploadedBytes ?? file.size
    } finally {
      clearTimeout(timer)
      unsubscribe()
      signal.removeEventListener('abort', rejectUpload)
    }
  }
}
