import { showUntilAnswered } from '../dialogs/questions'
import { PlatformError } from '../phone/error'
import { TrimScreen } from './TrimScreen.web'
import type { TrimmedVideoFile, TrimVideo } from './trimVideo.types'
import { readVideoInfo } from './videoFacts'

export type { TrimmedVideoFile as TrimmedVideo, TrimOptions } from './trimVideo.types'

export const trimVideo: TrimVideo = async (url, options) => {
  const info = await readVideoInfo(url)
  if (!info) throw new PlatformError('failed', 'The video could not be opened.')
  return showUntilAnswered<TrimmedVideoFile>((answer) => (
    <TrimScreen url={url} durationSec={info.durationSec} options={options} onAnswer={answer} />
  ))
}
