import type { Drawing } from '../drawing'
import { alpona } from './alpona'
import { coxsBazar } from './beach'
import { gingerCat } from './cat'
import { biryani } from './food'
import { riverBoats } from './river'
import { monsoonStreet } from './street'
import { teaGarden } from './tea'

export const photos: Record<string, () => Drawing> = {
  'river-boats': riverBoats,
  'monsoon-street': monsoonStreet,
  'tea-garden': teaGarden,
  'coxs-bazar': coxsBazar,
  biryani,
  alpona,
  'ginger-cat': gingerCat,
}
