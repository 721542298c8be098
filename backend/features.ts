import { register as control } from './control'
import type { Frame } from './frame/frame'
import { register as media } from './media'
import { register as outside } from './outside'

/** Everything the server does. A new feature adds its line here. */
const features: ((server: Frame) => void)[] = [control, media, outside]

export function registerFeatures(server: Frame) {
  for (const register of features) register(server)
}
