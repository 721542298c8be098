import type { UploadJob, UploadKind } from './uploadTask.types'

/** What uploads need from other features. Registered at start: imports would be circular. */
export interface UploadFeatures {
  /**
   * Loads the job for each kind of upload. Tasks only name their kind: they are stored, and a
   * function cannot be.
   */
  jobs: Record<UploadKind, () => Promise<UploadJob>>
  /**
   * Files that the clean-up must keep, besides those of tasks and drafts: each entry loads a
   * function that lists some.
   */
  keptFileLists: readonly (() => Promise<() => string[]>)[]
}

let resolveFeatures: (all: UploadFeatures) => void = () => {}
let features = new Promise<UploadFeatures>((resolve) => {
  resolveFeatures = resolve
})

/** Called as the app starts. Uploads that began earlier wait for it. */
export function setUploadFeatures(newFeatures: UploadFeatures): void {
  resolveFeatures(newFeatures)
  features = Promise.resolve(newFeatures)
}

/** Resolves once `setUploadFeatures` has been called. */
export const waitForUploadFeatures = (): Promise<UploadFeatures> => features
