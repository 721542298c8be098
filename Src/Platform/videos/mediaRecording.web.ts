import { saveBlob } from '../files/files.web'

// In order of preference. A browser's default format may be too slow to encode on a busy computer.
const MIME_TYPES = ['video/mp4;codecs=avc1.42E01F', 'video/mp4', 'video/webm']
const CHUNK_MS = 200
const MAX_FIRST_DATA_MS = 3000

export interface Recording {
  /** Ends the recording and returns the URL of its file. */
  stop(): Promise<string>
}

export function recordStream(stream: MediaStream, bitRate: number): Recording {
  const mimeType = MIME_TYPES.find((kind) => MediaRecorder.isTypeSupported(kind))
  const recorder = new MediaRecorder(stream, { mimeType, videoBitsPerSecond: bitRate })
  const chunks: Blob[] = []
  let resolveStarted: () => void = () => {}
  // Resolves with the first data, or after a few seconds. `stop` waits for it: otherwise the file
  // of a very short recording would be empty.
  const started = new Promise<void>((resolve) => {
    resolveStarted = resolve
    setTimeout(resolve, MAX_FIRST_DATA_MS)
  })
  recorder.ondataavailable = ({ data }) => {
    chunks.push(data)
    if (data.size > 0) resolveStarted()
  }
  const savedFileUrl = new Promise<string>((resolve, reject) => {
    recorder.onerror = () => reject(new Error('The recorder failed.'))
    recorder.onstop = () => {
      const type = recorder.mimeType.split(';')[0] ?? 'video/mp4'
      const file = new Blob(chunks, { type })
      if (file.size === 0) reject(new Error('Nothing was recorded.'))
      else resolve(saveBlob(file, type.endsWith('webm') ? 'video.webm' : 'video.mp4'))
    }
  })
  savedFileUrl.catch(() => {})
  recorder.start(CHUNK_MS)
  return {
    async stop() {
      // Paused while waiting: otherwise the video would end with a still picture.
      if (recorder.state === 'recording') recorder.pause()
      await started
      if (recorder.state !== 'inactive') recorder.stop()
      return savedFileUrl
    },
  }
}
