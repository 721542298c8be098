import { File, FileMode } from 'expo-file-system'
import { createCopyFile } from '../files/files'
import { appState } from '../frame/appState'
import type { FileSlice } from './http.types'
import type { PrepareBody } from './httpBody.types'

interface PhoneFormData {
  getParts(): { uri?: string }[]
}

export const prepareBody: PrepareBody = async (body) => {
  if (body === undefined) return { body: null }
  if (typeof body === 'string') return { body }
  if (body instanceof FormData) {
    // React Native would report a missing file as a network error.
    for (const { uri } of (body as unknown as PhoneFormData).getParts()) {
      if (uri && !new File(uri).exists) throw missingFileError()
    }
    return { body }
  }
  const slice = await copySlice(body)
  return {
    // React Native streams a file that is given as `uri`.
    body: { uri: slice.uri } as unknown as XMLHttpRequestBodyInit,
    cleanUp: () => slice.exists && slice.parentDirectory.delete(),
  }
}

export function maySetHeader(_name: string): boolean {
  return true
}

const CHUNK_SIZE = 512 * 1024

/**
 * Copies a part of a file into a temporary file. Each step blocks the JavaScript thread, so there
 * is a pause after it, except in the background, where some phones suspend timers.
 */
async function copySlice({ fileUrl: url, offset, length }: FileSlice): Promise<File> {
  const source = new File(url)
  if (!source.exists) throw missingFileError()
  const slice = createCopyFile('part')
  slice.create()
  const reader = source.open(FileMode.ReadOnly)
  const writer = slice.open()
  try {
    reader.offset = offset
    for (let remaining = length; remaining > 0; ) {
      const bytes = reader.readBytes(Math.min(CHUNK_SIZE, remaining))
      if (bytes.length === 0) break
      writer.writeBytes(bytes)
      remaining -= bytes.length
      if (appState() === 'active') await new Promise((resolve) => setTimeout(resolve, 0))
    }
  } finally {
    reader.close()
    writer.close()
  }
  return slice
}

function missingFileError(): Error {
  return new Error('The file is no longer there.')
}
