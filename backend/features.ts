import { register as control } from './control'
import type { Frame } from './frame/frame'

/** Everything the server does. A new feature adds its line here. */
const features: ((server: Frame) => void)[] = [control]

export function registerFeatures(server: Frame) {
  for (const register of features) register(server)
}
