import { loadSound, type Sound } from '@/Platform/players/sound'
import type { PackagedSound } from '@/Presentation/Assets/sounds'

/** Each sound is loaded once, when it is first heard, and serves every card. */
const loaded = new Map<PackagedSound, Sound>()

/** From its start, also when it still plays. */
export function playReactionSound(source: PackagedSound): void {
  const sound = loaded.get(source) ?? loadSound(source)
  loaded.set(source, sound)
  sound.stop()
  sound.play()
}
