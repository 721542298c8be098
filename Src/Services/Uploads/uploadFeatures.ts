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

let register: (all: UploadFeatures) => void = () => {}
let features = new Promise<UploadFeatures>((resolve) => {
  register = resolve
})

/** The features register after the first content: on a slow phone somebody may have posted by then. */
export function setUploadFeatures(all: UploadFeatures): void {
  register(all)
  features = Promise.resolve(all)
}

/** Comes as soon as the features have registered. */
export const uploadFeatures = (): Promise<UploadFeatures> => features
