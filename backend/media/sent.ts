import { defineData } from '../state/serverState'

export type MediaFile = { type: string; bytes: Buffer }

const extensions: Record<string, string> = {
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'image/gif': 'gif',
  'image/webp': 'webp',
  'image/heic': 'heic',
  'video/mp4': 'mp4',
  'video/quicktime': 'mov',
  'video/webm': 'webm',
  'audio/mpeg': 'mp3',
  'audio/mp4': 'm4a',
  'audio/aac': 'aac',
  'audio/webm': 'weba',
  'audio/wav': 'wav',
}

/**
 * Uploaded files, by file name. Types that are not listed above are served as plain bytes, so that
 * an uploaded page or script cannot run on the app's origin.
 */
class UploadedFiles {
  private readonly files = new Map<string, MediaFile>()

  save(file: { buffer: Buffer; mimeType: string }): string {
    const type = file.mimeType.toLowerCase().split(';')[0]?.trim() ?? ''
    const extension = extensions[type]
    const name = `${this.files.size + 1}.${extension ?? 'bin'}`
    this.files.set(name, {
      type: extension ? type : 'application/octet-stream',
      bytes: file.buffer,
    })
    return `/media/sent/${name}`
  }

  find(name: string): MediaFile | undefined {
    return this.files.get(name)
  }

  findByUrl(url: string): MediaFile | undefined {
    return url.startsWith('/media/sent/') ? this.find(url.slice(12)) : undefined
  }
}

export const uploadedFilesOf = defineData(() => new UploadedFiles())
