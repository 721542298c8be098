import { isRecord } from '@/Core/records'
import { phoneStorage } from '@/Platform/stores/stores'
import type { UploadTask } from './uploadTask.types'

/**
 * Beside the caches, which a session that ends takes along: who has to sign in again finds their
 * unsent posts where they were.
 */
const STORED_AS = 'uploads'

const KINDS = ['post', 'story', 'feels', 'flick']

const isTask = (value: unknown): value is UploadTask =>
  isRecord(value) &&
  typeof value.id === 'string' &&
  typeof value.person === 'string' &&
  KINDS.includes(value.kind as string) &&
  isRecord(value.input) &&
  isRecord(value.memory) &&
  Array.isArray(value.media) &&
  value.media.every((item) => isRecord(item) && typeof item.address === 'string')

export function readUploads(): UploadTask[] {
  try {
    const stored: unknown = JSON.parse(phoneStorage.get(STORED_AS) ?? '[]')
    return Array.isArray(stored) ? stored.filter(isTask) : []
  } catch (error) {
    console.warn('Unsent posts could not be read', error)
    return []
  }
}

/** False: the phone has no room, and a closed app would lose them. */
export function writeUploads(tasks: readonly UploadTask[]): boolean {
  try {
    if (tasks.length) phoneStorage.set(STORED_AS, JSON.stringify(tasks))
    else phoneStorage.remove(STORED_AS)
    return true
  } catch (error) {
    console.warn('Unsent posts could not be stored', error)
    return false
  }
}
