import { createKnown } from '@/Services/known'
import type { MusicDisplayItem } from './mapMusic'

export const knownSounds = createKnown<MusicDisplayItem>()
