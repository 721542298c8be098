import type { ReadVideo } from './videoFacts.types'

export type { VideoFacts } from './videoFacts.types'

export const videoFacts: ReadVideo['videoFacts'] = async () => null
export const videoStill: ReadVideo['videoStill'] = async () => null
