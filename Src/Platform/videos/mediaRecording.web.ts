import { addFile } from '../files/files.web'

const KINDS = ['video/mp4;codecs=avc1.42E01F,mp4a.40.2', 'video/mp4', 'video/webm']
const SHORTEST_MS = 300

export interface Recording {
  /** Ends it; the address of the file. */
  stop(): Promise<string>
}

export function recordStream(stream: MediaStream, bitRate: number): Recording {
  const mimeType = KINDS.find((kind) => MediaRecorder.isTypeSupported(kind))
  const recorder = new MediaRecorder(stream, { mimeType, videoBitsPerSecond: bitRate })
  const parts: Blob[] = []
  recorder.ondataavailable = ({ data }) => parts.push(data)
  const ended = new Promise<string>((resolve, reject) => {
    recorder.onerror = () => reject(new Error('The recorder failed.'))
    recorder.onstop = () => {
      const type = recorder.mimeType.split(';')[0] ?? 'video/mp4'
      const file = new Blob(parts, { type })
      if (file.size === 0) reject(new Error('Nothing was recorded.'))
      else resolve(addFile(file, type.endsWith('webm') ? 'video.webm' : 'video.mp4'))
    }
  })
  ended.catch(() => {})
  recorder.start()
  // Stopped before the first picture has come, there would be no file.
  const begun = new Promise((resolve) => setTimeout(resolve, SHORTEST_MS))
  return {
    async stop() {
      await begun
      if (recorder.state !== 'inactive') recorder.stop()
      return ended
    },
  }
}
