import { requireOptionalNativeModule } from 'expo'
import { changeSpeed } from '../videos/changeSpeed'
import type {
  EffectComposer,
  OwnModules,
  ResumableUploader,
  SpeedProcessor,
  UploadProgress,
} from './ownModules.types'

export type {
  EffectComposer,
  FeelsVideoExportSettings,
  ResumableUploader,
  SpeedProcessor,
  UploadProgress,
} from './ownModules.types'

type NativeUploader = Omit<ResumableUploader, 'onProgress'> & {
  addListener(event: string, listener: (progress: UploadProgress) => void): { remove(): void }
}

export const resumableUploader: OwnModules['resumableUploader'] = () => {
  const module = requireOptionalNativeModule<NativeUploader>('ResumableUploadModule')
  if (!module) return null
  return {
    uploadFileToSession: module.uploadFileToSession?.bind(module),
    getFileSize: module.getFileSize?.bind(module),
    getMediaSourceInfo: module.getMediaSourceInfo?.bind(module),
    onProgress(listener) {
      const subscription = module.addListener('NativeResumableUploadProgress', listener)
      return () => subscription.remove()
    },
  }
}

/** Falls back to the package that trims videos: it can also change their speed. */
export const speedProcessor: OwnModules['speedProcessor'] = () =>
  requireOptionalNativeModule<SpeedProcessor>('FeelsVideoSpeedProcessor') ?? {
    process: changeSpeed,
  }

export const effectComposer: OwnModules['effectComposer'] = () =>
  requireOptionalNativeModule<EffectComposer>('FeelsEffectComposer')
