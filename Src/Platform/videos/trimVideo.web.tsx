import { ask } from '../dialogs/questions'
import { PlatformError } from '../phone/error'
import { TrimScreen } from './TrimScreen.web'
import type { TrimmedVideoFile, TrimVideo } from './trimVideo.types'
import { videoFacts } from './videoFacts'

export type { TrimmedVideoFile as TrimmedVideo, TrimOptions } from './trimVideo.types'

export const trimVideo: TrimVideo = async (address, options) => {
  const facts = await videoFacts(address)
  if (!facts) throw new PlatformError('failed', 'The video could not be opened.')
  return ask<TrimmedVideoFile>((answer) => (
    <TrimScreen
      address={address}
      durationSec={facts.durationSec}
      options={options}
      onAnswer={answer}
    />
  ))
}
