import { Directory, File, Paths } from 'expo-file-system'
import { PlatformError } from '../phone/error'
import { cleanFileName, isJustMade, nameInAddress } from './fileName'
import type { Files } from './files.types'

export type { FilePart, MediaInfo } from './files.types'

let count = 0

function copies(): Directory {
  return new Directory(Paths.cache, 'copies')
}

function lastingCopies(): Directory {
  return new Directory(Paths.document, 'lasting')
}

/** Where to write a copy: in a folder named after the time, so that equal names never clash. */
export function newCopy(name: string, within = copies()): File {
  count += 1
  const folder = new Directory(within, `${Date.now()}-${count}`)
  folder.create({ intermediates: true, idempotent: true })
  return new File(folder, cleanFileName(name))
}

export const displayUri: Files['displayUri'] = (address) => address

export const appendFile: Files['appendFile'] = (form, field, file) => {
  form.append(field, file as unknown as Blob)
}

export const fileInfo: Files['fileInfo'] = async (address) => {
  try {
    const file = new File(address)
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

async function copyInto(folder: Directory, address: string, name?: string): Promise<string> {
  let copy: File | undefined
  try {
    const source = new File(address)
    copy = newCopy(name ?? (source.name || nameInAddress(address)), folder)
    await source.copy(copy)
    return copy.uri
  } catch (cause) {
    if (copy) await deleteFile(copy.uri)
    throw new PlatformError('failed', 'The file could not be read.', { cause })
  }
}

export const localCopy: Files['localCopy'] = (address, name) => copyInto(copies(), address, name)

export const lastingCopy: Files['lastingCopy'] = (address, name) =>
  copyInto(lastingCopies(), address, name)

export const isLasting: Files['isLasting'] = (address) => address.startsWith(lastingCopies().uri)

export const makeLasting: Files['makeLasting'] = async (address, name) => {
  if (isLasting(address)) return address
  if (!address.startsWith(Paths.cache.uri)) return lastingCopy(address, name)
  try {
    const copy = newCopy(name ?? nameInAddress(address), lastingCopies())
    await new File(address).move(copy)
    await deleteFile(address)
    return copy.uri
  } catch (cause) {
    throw new PlatformError('failed', 'The file could not be read.', { cause })
  }
}

export const clearLastingCopies: Files['clearLastingCopies'] = async (except) => {
  try {
    if (!lastingCopies().exists) return
    for (const folder of lastingCopies().list()) {
      const isNamed = except.some((address) => address.startsWith(folder.uri))
      if (!isNamed && !isJustMade(folder.name)) folder.delete()
    }
  } catch (error) {
    console.warn('Files could not be deleted', error)
  }
}

const STALLED_MS = 60_000

/** Escapes spaces and the like, which the package rejects, but nothing that is escaped already. */
const escaped = (address: string) => encodeURI(address).replace(/%25([\da-f]{2})/gi, '%$1')

export const downloadFile: Files['downloadFile'] = async (address, name, signal) => {
  const target = newCopy(name || nameInAddress(address))
  const given = new AbortController()
  const stop = () => given.abort()
  let stalled = setTimeout(stop, STALLED_MS)
  signal?.addEventListener('abort', stop)
  try {
    if (signal?.aborted) stop()
    await File.downloadFileAsync(escaped(address), target, {
      signal: given.signal,
      onProgress: () => {
        clearTimeout(stalled)
        stalled = setTimeout(stop, STALLED_MS)
      },
    })
    return target.uri
  } catch (cause) {
    await deleteFile(target.uri)
    throw new PlatformError('failed', 'The download failed.', { cause })
  } finally {
    clearTimeout(stalled)
    signal?.removeEventListener('abort', stop)
  }
}

export const deleteFile: Files['deleteFile'] = async (address) => {
  // Deletes only lasting copies and cached files: any other file may be the user's own.
  if (!isLasting(address) && !address.startsWith(Paths.cache.uri)) return
  try {
    const file = new File(address)
    const folder = file.parentDirectory
    const isOurs = [copies().uri, lastingCopies().uri].includes(folder.parentDirectory.uri)
    if (isOurs && folder.exists) folder.delete()
    else if (file.exists) file.delete()
  } catch (error) {
    console.warn('A file could not be deleted', error)
  }
}

export const clearOldCopies: Files['clearOldCopies'] = async (olderThanMs) => {
  const limit = Date.now() - olderThanMs
  try {
    if (!copies().exists) return
    for (const folder of copies().list()) {
      const madeAt = Number.parseInt(folder.name, 10)
      if (!(madeAt > limit)) folder.delete()
    }
  } catch (error) {
    console.warn('Old files could not be deleted', error)
  }
}
