import { PlatformError } from '../phone/error'
import { cleanFileName, fileNameFromUrl, isRecentCopy } from './fileName'
import type { Files } from './files.types'
import { deleteLasting, isLasting, listLastingUrls, readLasting, storeLasting } from './lasting.web'

export type { FilePart, MediaInfo } from './files.types'
export { isLasting }

interface VirtualFile {
  blob: Blob
  name: string
  createdAt: number
  /** Object URL, created when the file is first shown. */
  objectUrl?: string
}

// Stands in for a phone's cache: a reload loses all files but the lasting copies.
const files = new Map<string, VirtualFile>()
let count = 0

/** Stores a blob under a file URL, like those on a phone. */
export function saveBlob(blob: Blob, name: string): string {
  count += 1
  const cleanName = cleanFileName(name)
  const url = `file:///caches/${count}/${cleanName}`
  files.set(url, { blob, name: cleanName, createdAt: Date.now() })
  return url
}

export function fileBlob(url: string): Blob | undefined {
  return files.get(url)?.blob
}

export const loadableUrl: Files['loadableUrl'] = (url) => {
  const file = files.get(url)
  if (!file) return url
  file.objectUrl ??= URL.createObjectURL(file.blob)
  return file.objectUrl
}

export const appendFile: Files['appendFile'] = (form, field, { uri, type, name }) => {
  const blob = fileBlob(uri)
  if (!blob) throw new PlatformError('failed', 'The file is no longer there.')
  form.append(field, blob.type === type ? blob : new Blob([blob], { type }), name)
}

async function findFile(url: string): Promise<VirtualFile | undefined> {
  const file = files.get(url)
  if (file || !isLasting(url)) return file
  const stored = await readLasting(url)
  if (stored) files.set(url, { ...stored, createdAt: Date.now() })
  return files.get(url)
}

export const fileInfo: Files['fileInfo'] = async (url) => {
  const file = await findFile(url)
  if (!file) return null
  const { blob, name, createdAt } = file
  return { size: blob.size, name, mimeType: blob.type || undefined, modifiedAt: createdAt }
}

async function requireFile(url: string): Promise<VirtualFile> {
  const file = await findFile(url)
  if (!file) throw new PlatformError('failed', 'The file is no longer there.')
  return file
}

export const copyToCache: Files['copyToCache'] = async (url, name) => {
  const file = await requireFile(url)
  return saveBlob(file.blob, name ?? file.name)
}

/** After a reload, call `fileInfo` before showing or sending the copy, to load it into memory. */
export const makeLastingCopy: Files['makeLastingCopy'] = async (url, name) => {
  const { blob, name: oldName } = await requireFile(url)
  const file = { blob, name: cleanFileName(name ?? oldName) }
  const copyUrl = await storeLasting(file)
  files.set(copyUrl, { ...file, createdAt: Date.now() })
  return copyUrl
}

export const makeLasting: Files['makeLasting'] = async (url, name) => {
  if (isLasting(url)) return url
  const copyUrl = await makeLastingCopy(url, name)
  await deleteFile(url)
  return copyUrl
}

export const clearLastingCopies: Files['clearLastingCopies'] = async (except) => {
  for (const url of await listLastingUrls()) {
    if (!except.includes(url) && !isRecentCopy(url.split('/').at(-2))) await deleteFile(url)
  }
}

const STALLED_MS = 60_000

export const downloadFile: Files['downloadFile'] = (url, name, signal) =>
  new Promise((resolve, reject) => {
    const fail = () => {
      clearTimeout(stallTimer)
      signal?.removeEventListener('abort', abort)
      reject(new PlatformError('failed', 'The download failed.'))
    }
    const abort = () => {
      xhr.abort()
      fail()
    }
    const restartTimer = () => {
      clearTimeout(stallTimer)
      stallTimer = setTimeout(abort, STALLED_MS)
    }
    let stallTimer: ReturnType<typeof setTimeout> | undefined
    const xhr = new XMLHttpRequest()
    xhr.open('GET', url)
    xhr.responseType = 'blob'
    xhr.onprogress = restartTimer
    xhr.onerror = fail
    xhr.onload = () => {
      if (xhr.status < 200 || xhr.status > 299) return fail()
      clearTimeout(stallTimer)
      signal?.removeEventListener('abort', abort)
      resolve(saveBlob(xhr.response as Blob, name || fileNameFromUrl(url)))
    }
    if (signal?.aborted) return fail()
    signal?.addEventListener('abort', abort)
    restartTimer()
    xhr.send()
  })

export const deleteFile: Files['deleteFile'] = async (url) => {
  const objectUrl = files.get(url)?.objectUrl
  if (objectUrl) URL.revokeObjectURL(objectUrl)
  files.delete(url)
  if (isLasting(url)) await deleteLasting(url)
}

export const clearOldCopies: Files['clearOldCopies'] = async (olderThanMs) => {
  const limit = Date.now() - olderThanMs
  for (const [url, { createdAt }] of [...files]) {
    if (createdAt <= limit && !isLasting(url)) await deleteFile(url)
  }
}
