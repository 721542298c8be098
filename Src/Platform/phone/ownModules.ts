import type { OwnModules } from './ownModules.types'

export type {
  EffectComposer,
  ResumableUploader,
  SpeedProcessor,
  UploadProgress,
  VideoLook,
} from './ownModules.types'

export const resumableUploader: OwnModules['resumableUploader'] = () => null
export const speedProcessor: OwnModules['speedProcessor'] = () => null
export const effectComposer: OwnModules['effectComposer'] = () => null
