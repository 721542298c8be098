import { PlatformError } from '../phone/error'
import { cleanFileName, isJustMade, nameInAddress } from './fileName'
import type { Files } from './files.types'
import { dropLasting, isLasting, keepLasting, lastingAddresses, readLasting } from './lasting.web'

export type { FilePart, MediaInfo } from './files.types'
export { isLasting }

interface VirtualFile {
  blob: Blob
  name: string
  createdAt: number
  /** Object URL, created when the file is first shown. */
  url?: string
}

// Stands in for a phone's cache: a reload loses all files but the lasting copies.
const files = new Map<string, VirtualFile>()
let count = 0

/** Stores a blob under a file URL, like those on a phone. */
export function addFile(blob: Blob, name: string): string {
  count += 1
  const clean = cleanFileName(name)
  const address = `file:///caches/${count}/${clean}`
  files.set(address, { blob, name: clean, createdAt: Date.now() })
  return address
}

export function fileBlob(address: string): Blob | undefined {
  return files.get(address)?.blob
}

export const displayUri: Files['displayUri'] = (address) => {
  const file = files.get(address)
  if (!file) return address
  file.url ??= URL.createObjectURL(file.blob)
  return file.url
}

export const appendFile: Files['appendFile'] = (form, field, { uri, type, name }) => {
  const blob = fileBlob(uri)
  if (!blob) throw new PlatformError('failed', 'The file is no longer there.')
  form.append(field, blob.type === type ? blob : new Blob([blob], { type }), name)
}

async function foundFile(address: string): Promise<VirtualFile | undefined> {
  const file = files.get(address)
  if (file || !isLasting(address)) return file
  const kept = await readLasting(address)
  if (kept) files.set(address, { ...kept, createdAt: Date.now() })
  return files.get(address)
}

export const fileInfo: Files['fileInfo'] = async (address) => {
  const file = await foundFile(address)
  if (!file) return null
  const { blob, name, createdAt } = file
  return { size: blob.size, name, mimeType: blob.type || undefined, modifiedAt: createdAt }
}

async function fileAt(address: string): Promise<VirtualFile> {
  const file = await foundFile(address)
  if (!file) throw new PlatformError('failed', 'The file is no longer there.')
  return file
}

export const localCopy: Files['localCopy'] = async (address, name) => {
  const file = await fileAt(address)
  return addFile(file.blob, name ?? file.name)
}

/** After a reload, call `fileInfo` before showing or sending the copy, to load it into memory. */
export const lastingCopy: Files['lastingCopy'] = async (address, name) => {
  const { blob, name: oldName } = await fileAt(address)
  const file = { blob, name: cleanFileName(name ?? oldName) }
  const copy = await keepLasting(file)
  files.set(copy, { ...file, createdAt: Date.now() })
  return copy
}

export const makeLasting: Files['makeLasting'] = async (address, name) => {
  if (isLasting(address)) return address
  const copy = await lastingCopy(address, name)
  await deleteFile(address)
  return copy
}

export const clearLastingCopies: Files['clearLastingCopies'] = async (except) => {
  for (const address of await lastingAddresses()) {
    if (!except.includes(address) && !isJustMade(address.split('/').at(-2)))
      await deleteFile(address)
  }
}

const STALLED_MS = 60_000

export const downloadFile: Files['downloadFile'] = (address, name, signal) =>
  new Promise((resolve, reject) => {
    const fail = () => {
      clearTimeout(stalled)
      signal?.removeEventListener('abort', stop)
      reject(new PlatformError('failed', 'The download failed.'))
    }
    const stop = () => {
      xhr.abort()
      fail()
    }
    const waitOn = () => {
      clearTimeout(stalled)
      stalled = setTimeout(stop, STALLED_MS)
    }
    let stalled: ReturnType<typeof setTimeout> | undefined
    const xhr = new XMLHttpRequest()
    xhr.open('GET', address)
    xhr.responseType = 'blob'
    xhr.onprogress = waitOn
    xhr.onerror = fail
    xhr.onload = () => {
      if (xhr.status < 200 || xhr.status > 299) return fail()
      clearTimeout(stalled)
      signal?.removeEventListener('abort', stop)
      resolve(addFile(xhr.response as Blob, name || nameInAddress(address)))
    }
    if (signal?.aborted) return fail()
    signal?.addEventListener('abort', stop)
    waitOn()
    xhr.send()
  })

export const deleteFile: Files['deleteFile'] = async (address) => {
  const url = files.get(address)?.url
  if (url) URL.revokeObjectURL(url)
  files.delete(address)
  if (isLasting(address)) await dropLasting(address)
}

export const clearOldCopies: Files['clearOldCopies'] = async (olderThanMs) => {
  const limit = Date.now() - olderThanMs
  for (const [address, { createdAt }] of [...files]) {
    if (createdAt <= limit && !isLasting(address)) await deleteFile(address)
  }
}
