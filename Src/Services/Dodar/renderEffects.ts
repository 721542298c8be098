import type { FeelsEffectConfig } from '@/Core/types'
import { effectComposer, speedProcessor } from '@/Platform/phone/ownModules'
import type { UploadMediaItem, UploadTaskContext } from '@/Services/Uploads/uploadTask.types'
import { buildFeelsVideoExportSettings, hasVisibleFeelsEffect } from './look'

/** Videos this long or longer are uploaded without speed and filter: rendering takes too long. */
const MAX_DURATION_SEC = 300

export const isTooLongToRender = (durationSec = 0): boolean => durationSec >= MAX_DURATION_SEC

/** The path of the processed file, or of the original if the phone could not process it. */
async function processOrKeep(path: string, process: () => Promise<unknown> | undefined) {
  try {
    const result = await process()
    return typeof result === 'string' && result.trim() ? result : path
  } catch (error) {
    console.warn('A video goes out without its speed or look', error)
    return path
  }
}

function applyFeelsVideoSpeedForUpload(path: string, speed = 1): Promise<string> {
  const factor = Number(speed)
  if (!path || !Number.isFinite(factor) || Math.abs(factor - 1) < 0.001) {
    return Promise.resolve(path)
  }
  return processOrKeep(path, () => {
    const processor = speedProcessor()
    return processor?.process
      ? processor.process(path, factor)
      : processor?.processVideoSpeed?.(path, factor)
  })
}

const composeFeelsVideoEffect = (path: string, effect: FeelsEffectConfig) =>
  processOrKeep(path, () =>
    effectComposer()?.composeVideo?.(path, buildFeelsVideoExportSettings(effect)),
  )

/** Whether this phone can render the chosen filter into the video. If not, viewers won't see it. */
export const canRenderFilter = (): boolean => Boolean(effectComposer()?.composeVideo)

export interface VideoEffects {
  videoSpeed?: number
  effectConfig?: FeelsEffectConfig
  durationSec?: number
}

const RENDERED_KEY = 'baked'

/**
 * Renders the speed and then the filter into the video of an upload task. The result replaces the
 * recording, so that a retry sends the very same bytes. `isHandedOver`: the file may be moved.
 */
export async function renderEffects(
  task: UploadTaskContext,
  { videoSpeed = 1, effectConfig, durationSec }: VideoEffects,
): Promise<readonly UploadMediaItem[]> {
  const [video] = task.media
  if (!video || isTooLongToRender(durationSec) || task.recall(RENDERED_KEY)) return task.media
  let { address: path } = video
  if (videoSpeed !== 1) {
    task.report({ status: 'processing', text: 'applyingSpeed', values: { speed: videoSpeed } })
    path = await applyFeelsVideoSpeedForUpload(path, videoSpeed)
  }
  if (effectConfig && hasVisibleFeelsEffect(effectConfig) && canRenderFilter()) {
    task.report({ status: 'processing', text: 'applyingLook' })
    path = await composeFeelsVideoEffect(path, effectConfig)
  }
  if (path === video.address || task.signal.aborted) return task.media
  const media = await task.replaceMedia([
    { kind: 'video', mimeType: 'video/mp4', address: path, isHandedOver: true },
  ])
  task.remember(RENDERED_KEY, true)
  return media
}
