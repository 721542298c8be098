import type { FeelsEffectConfig } from '@/Core/types'
import { effectComposer, speedProcessor } from '@/Platform/phone/ownModules'
import type { UploadMediaItem, UploadTaskContext } from '@/Services/Uploads/uploadTask.types'
import { buildFeelsVideoExportSettings, hasVisibleFeelsEffect } from './look'

/** Videos this long or longer are uploaded without speed and filter: rendering takes too long. */
const LONGEST_SEC = 300

export const isTooLongToBake = (durationSec = 0): boolean => durationSec >= LONGEST_SEC

/** The path of the processed file, or of the original if the phone could not process it. */
async function tryToMake(address: string, make: () => Promise<unknown> | undefined) {
  try {
    const made = await make()
    return typeof made === 'string' && made.trim() ? made : address
  } catch (error) {
    console.warn('A video goes out without its speed or look', error)
    return address
  }
}

function applyFeelsVideoSpeedForUpload(address: string, speed = 1): Promise<string> {
  const factor = Number(speed)
  if (!address || !Number.isFinite(factor) || Math.abs(factor - 1) < 0.001) {
    return Promise.resolve(address)
  }
  return tryToMake(address, () => {
    const processor = speedProcessor()
    return processor?.process
      ? processor.process(address, factor)
      : processor?.processVideoSpeed?.(address, factor)
  })
}

const composeFeelsVideoEffect = (address: string, look: FeelsEffectConfig) =>
  tryToMake(address, () =>
    effectComposer()?.composeVideo?.(address, buildFeelsVideoExportSettings(look)),
  )

/** Whether this phone can render the chosen filter into the video. If not, viewers won't see it. */
export const canBakeLook = (): boolean => Boolean(effectComposer()?.composeVideo)

export interface VideoFinish {
  videoSpeed?: number
  effectConfig?: FeelsEffectConfig
  durationSec?: number
}

const BAKED = 'baked'

/**
 * Renders the speed and then the filter into the video of an upload task. The result replaces the
 * recording, so that a retry sends the very same bytes.
 */
export async function bakeVideo(
  run: UploadTaskContext,
  { videoSpeed = 1, effectConfig, durationSec }: VideoFinish,
): Promise<readonly UploadMediaItem[]> {
  const [video] = run.media
  if (!video || isTooLongToBake(durationSec) || run.recall(BAKED)) return run.media
  let { address } = video
  if (videoSpeed !== 1) {
    run.report({ status: 'processing', text: 'applyingSpeed', values: { speed: videoSpeed } })
    address = await applyFeelsVideoSpeedForUpload(address, videoSpeed)
  }
  if (effectConfig && hasVisibleFeelsEffect(effectConfig) && canBakeLook()) {
    run.report({ status: 'processing', text: 'applyingLook' })
    address = await composeFeelsVideoEffect(address, effectConfig)
  }
  if (address === video.address || run.signal.aborted) return run.media
  const media = await run.replaceMedia([
    { kind: 'video', mimeType: 'video/mp4', address, isHandedOver: true },
  ])
  run.remember(BAKED, true)
  return media
}
