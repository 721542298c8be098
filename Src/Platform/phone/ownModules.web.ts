import { changeSpeed } from '../videos/changeSpeed'
import { recordPlayback } from '../videos/recordPlayback.web'
import type { FeelsVideoExportSettings, OwnModules } from './ownModules.types'

export type {
  EffectComposer,
  FeelsVideoExportSettings,
  ResumableUploader,
  SpeedProcessor,
  UploadProgress,
} from './ownModules.types'

export const resumableUploader: OwnModules['resumableUploader'] = () => null

export const speedProcessor: OwnModules['speedProcessor'] = () => ({ process: changeSpeed })

export const effectComposer: OwnModules['effectComposer'] = () => ({
  composeVideo: async (url, effect) =>
    (await recordPlayback(url, { paint: createPainter(effect) })).address,
})

/** Draws the effect as layers of colour over the video, much like the preview. */
function createPainter(effect: FeelsVideoExportSettings) {
  const layers: [string, number][] = [
    ['#FFFFFF', effect.smoothAmount / 12 + effect.brightenAmount / 15],
    ['#FFF8F0', effect.toneAmount / 10],
    ['#FFB36B', effect.warmthAmount / 12],
    [effect.filterTint, effect.filterOpacity],
  ]
  return (context: CanvasRenderingContext2D, width: number, height: number) => {
    for (const [colour, opacity] of layers) {
      context.globalAlpha = opacity
      context.fillStyle = colour
      context.fillRect(0, 0, width, height)
    }
    context.globalAlpha = effect.accentOpacity
    context.fillStyle = effect.accentTint
    context.beginPath()
    context.roundRect(width * 0.1, height * 0.08, width * 0.8, height * 0.74, width * 0.06)
    context.fill()
    context.globalAlpha = 1
  }
}
