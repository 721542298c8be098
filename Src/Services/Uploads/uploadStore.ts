import { isRecord } from '@/Core/records'
import { readUnsent, storeUnsent } from '@/Core/Storage/unsent'
import type { UploadTask } from './uploadTask.types'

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

export function readUploads(userId: string): UploadTask[] {
  const { tasks } = readUnsent('uploads', userId)
  return Array.isArray(tasks) ? tasks.filter(isTask) : []
}

/** Stores the tasks. False if that fails, as on a full phone: closing the app may lose them. */
export const writeUploads = (userId: string, tasks: readonly UploadTask[]): boolean =>
  storeUnsent('uploads', userId, tasks.length ? { tasks } : {})
