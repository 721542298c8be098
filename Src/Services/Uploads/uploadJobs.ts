import type { UploadJob, UploadKind } from './uploadTask.types'

/**
 * The work of each kind. It is found by name, because a task also goes on after the app was closed,
 * and loaded with its first task.
 */
export const uploadJobs: Partial<Record<UploadKind, () => Promise<UploadJob>>> = {}
