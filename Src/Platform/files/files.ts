import { Directory, File, Paths } from 'expo-file-system'
import { PlatformError } from '../phone/error'
import { cleanFileName, fileNameFromUrl, isRecentCopy } from './fileName'
import type { Files } from './files.types'

export type { FilePart, MediaInfo } from './files.types'

let copyCount = 0

function cacheFolder(): Directory {
  return new Directory(Paths.cache, 'copies')
}

function lastingFolder(): Directory {
  return new Directory(Paths.document, 'lasting')
}

/** Where to write a copy: in a folder named after the time, so that equal names never clash. */
export function createCopyFile(name: string, parent = cacheFolder()): File {
  copyCount += 1
  const folder = new Directory(parent, `${Date.now()}-${copyCount}`)
  folder.create({ intermediates: true, idempotent: true })
  return new File(folder, cleanFileName(name))
}

export const loadableUrl: Files['loadableUrl'] = (url) => url

export const appendFile: Files['appendFile'] = (form, field, file) => {
  form.append(field, file as unknown as Blob)
}

export const fileInfo: Files['fileInfo'] = async (url) => {
  try {
    const file = new File(url)
    if (!file.exists) return null
    return {
      size: file.size,
      name: file.name || undefined,
      mimeType: file.type || undefined,
      modifiedAt: file.lastModified ?? undefined,
    }
  } catch {
    return null
  }
}

async function copyInto(folder: Directory, url: string, name?: string): Promise<string> {
  let copy: File | undefined
  try {
    const source = new File(url)
    copy = createCopyFile(name ?? (source.name || fileNameFromUrl(url)), folder)
    await source.copy(copy)
    return copy.uri
  } catch (cause) {
    if (copy) await deleteFile(copy.uri)
    throw new PlatformError('failed', 'The file could not be read.', { cause })
  }
}

export const copyToCache: Files['copyToCache'] = (url, name) => copyInto(cacheFolder(), url, name)

export const makeLastingCopy: Files['makeLastingCopy'] = (url, name) =>
  copyInto(lastingFolder(), url, name)

export const isLasting: Files['isLasting'] = (url) => url.startsWith(lastingFolder().uri)

export const makeLasting: Files['makeLasting'] = async (url, name) => {
  if (isLasting(url)) return url
  if (!url.startsWith(Paths.cache.uri)) return makeLastingCopy(url, name)
  try {
    const copy = createCopyFile(name ?? fileNameFromUrl(url), lastingFolder())
    await new File(url).move(copy)
    // If the old file was a copy, this deletes its empty folder.
    await deleteFile(url)
    return copy.uri
  } catch (cause) {
    throw new PlatformError('failed', 'The file could not be read.', { cause })
  }
}

export const clearLastingCopies: Files['clearLastingCopies'] = async (except) => {
  try {
    if (!lastingFolder().exists) return
    for (const folder of lastingFolder().list()) {
      const isExcepted = except.some((url) => url.startsWith(folder.uri))
      if (!isExcepted && !isRecentCopy(folder.name)) folder.delete()
    }
  } catch (error) {
    console.warn('Files could not be deleted', error)
  }
}

const STALLED_MS = 60_000

/** Escapes spaces and the like, which the package rejects, but nothing that is escaped already. */
const escapeUrl = (url: string) => encodeURI(url).replace(/%25([\da-f]{2})/gi, '%$1')

export const downloadFile: Files['downloadFile'] = async (url, name, signal) => {
  const target = createCopyFile(name || fileNameFromUrl(url))
  const controller = new AbortController()
  const abort = () => controller.abort()
  let stallTimer = setTimeout(abort, STALLED_MS)
  signal?.addEventListener('abort', abort)
  try {
    if (signal?.aborted) abort()
    await File.downloadFileAsync(escapeUrl(url), target, {
      signal: controller.signal,
      onProgress: () => {
        clearTimeout(stallTimer)
        stallTimer = setTimeout(abort, STALLED_MS)
      },
    })
    return target.uri
  } catch (cause) {
    await deleteFile(target.uri)
    throw new PlatformError('failed', 'The download failed.', { cause })
  } finally {
    clearTimeout(stallTimer)
    signal?.removeEventListener('abort', abort)
  }
}

export const deleteFile: Files['deleteFile'] = async (url) => {
  // Deletes only lasting copies and cached files: any other file may be the user's own.
  if (!isLasting(url) && !url.startsWith(Paths.cache.uri)) return
  try {
    const file = new File(url)
    const folder = file.parentDirectory
    // Each copy has a folder of its own.
    const isCopy = [cacheFolder().uri, lastingFolder().uri].includes(folder.parentDirectory.uri)
    if (isCopy && folder.exists) folder.delete()
    else if (file.exists) file.delete()
  } catch (error) {
    console.warn('A file could not be deleted', error)
  }
}

export const clearOldCopies: Files['clearOldCopies'] = async (olderThanMs) => {
  const limit = Date.now() - olderThanMs
  try {
    if (!cacheFolder().exists) return
    for (const folder of cacheFolder().list()) {
      // The name begins with the time of the copy. Folders with other names are deleted, too.
      const madeAt = Number.parseInt(folder.name, 10)
      if (!(madeAt > limit)) folder.delete()
    }
  } catch (error) {
    console.warn('Old files could not be deleted', error)
  }
}
