import { loadSound, type Sound } from '@/Platform/players/sound'
import type { PackagedSound } from '@/Presentation/Assets/sounds'

/** Each sound is loaded once, then reused. */
const loaded = new Map<PackagedSound, Sound>()

/** Plays a sound from the start, even if it is still playing. */
export function playReactionSound(source: PackagedSound): void {
  const sound = loaded.get(source) ?? loadSound(source)
  loaded.set(source, sound)
  sound.stop()
  sound.play()
}
