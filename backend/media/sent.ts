import { worldPart } from '../world/world'

export type SentMedia = { type: string; bytes: Buffer }

const endings: Record<string, string> = {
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
class SentFiles {
  private readonly files = new Map<string, SentMedia>()

  keep(file: { buffer: Buffer; mimeType: string }): string {
    const type = file.mimeType.toLowerCase().split(';')[0]?.trim() ?? ''
    const ending = endings[type]
    const name = `${this.files.size + 1}.${ending ?? 'bin'}`
    this.files.set(name, { type: ending ? type : 'application/octet-stream', bytes: file.buffer })
    return `/media/sent/${name}`
  }

  find(name: string): SentMedia | undefined {
    return this.files.get(name)
  }

  at(address: string): SentMedia | undefined {
    return address.startsWith('/media/sent/') ? this.find(address.slice(12)) : undefined
  }
}

export const sentFilesOf = worldPart(() => new SentFiles())
