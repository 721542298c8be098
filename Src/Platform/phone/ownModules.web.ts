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
  composeVideo: async (address, look) =>
    (await recordPlayback(address, { paint: painter(look) })).address,
})

/** Draws the effect as layers of colour over the video, much like the preview. */
function painter(look: FeelsVideoExportSettings) {
  const layers: [string, number][] = [
    ['#FFFFFF', look.smoothAmount / 12 + look.brightenAmount / 15],
    ['#FFF8F0', look.toneAmount / 10],
    ['#FFB36B', look.warmthAmount / 12],
    [look.filterTint, look.filterOpacity],
  ]
  return (context: CanvasRenderingContext2D, width: number, height: number) => {
    for (const [colour, opacity] of layers) {
      context.globalAlpha = opacity
      context.fillStyle = colour
      context.fillRect(0, 0, width, height)
    }
    context.globalAlpha = look.accentOpacity
    context.fillStyle = look.accentTint
    context.beginPath()
    context.roundRect(width * 0.1, height * 0.08, width * 0.8, height * 0.74, width * 0.06)
    context.fill()
    context.globalAlpha = 1
  }
}
