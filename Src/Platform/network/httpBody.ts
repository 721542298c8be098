import { File, FileMode } from 'expo-file-system'
import { newCopy } from '../files/files'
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
      if (uri && !new File(uri).exists) throw gone()
    }
    return { body }
  }
  const part = await cutOut(body)
  return {
    // React Native streams a file that is given as `uri`.
    body: { uri: part.uri } as unknown as XMLHttpRequestBodyInit,
    drop: () => part.exists && part.parentDirectory.delete(),
  }
}

export function maySetHeader(_name: string): boolean {
  return true
}

const STEP = 512 * 1024

/**
 * Copies a part of a file into a temporary file. Each step blocks the JavaScript thread, so there
 * is a pause after it, except in the background, where some phones suspend timers.
 */
async function cutOut({ address, offset, length }: FileSlice): Promise<File> {
  const source = new File(address)
  if (!source.exists) throw gone()
  const part = newCopy('part')
  part.create()
  const from = source.open(FileMode.ReadOnly)
  const to = part.open()
  try {
    from.offset = offset
    for (let left = length; left > 0; ) {
      const bytes = from.readBytes(Math.min(STEP, left))
      if (bytes.length === 0) break
      to.writeBytes(bytes)
      left -= bytes.length
      if (appState() === 'active') await new Promise((resolve) => setTimeout(resolve, 0))
    }
  } finally {
    from.close()
    to.close()
  }
  return part
}

function gone(): Error {
  return new Error('The file is no longer there.')
}
