import type { UploadJob, UploadKind } from './uploadTask.types'

/** What uploads need of the features, which are above them. */
export interface UploadFeatures {
  /**
   * The work of each kind. It is found by name, because a task also goes on after the app was closed,
   * and loaded with its first task.
   */
  jobs: Record<UploadKind, () => Promise<UploadJob>>
  /** Who else keeps files for later, beside what is unsent: those that nobody names are deleted. */
  keepers: readonly (() => Promise<() => string[]>)[]
}

let features: UploadFeatures | undefined

/** The features register with the first drawing of the app, before anybody can upload. */
export function setUploadFeatures(all: UploadFeatures): void {
  features = all
}

export function uploadFeatures(): UploadFeatures {
  if (!features) throw new Error('No feature has registered its uploads.')
  return features
}
