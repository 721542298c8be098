/*
 * Joins the picture functions of this folder into one lookup table, so that a caller can go from a
 * photo's name to its drawing.
 */
import type { PhotoName } from '../../../backend/media/catalogue'
import type { Drawing } from '../drawing'
import { alpona } from './alpona'
import { balconyGarden } from './balcony'
import { coxsBazar } from './beach'
import { gingerCat } from './cat'
import { cricket } from './cricket'
import { mustardField, sundarbans } from './fields'
import { biryani } from './food'
import { hillSunrise } from './hills'
import { kites } from './kites'
import { nightLake } from './lake'
import { fuchka, ilish, mangoes } from './market'
import { oldTown } from './oldTown'
import { kadam, paperBoat } from './rain'
import { rickshawArt } from './rickshawArt'
import { riverBoats } from './river'
import { selfieFarzana, selfieTanvir } from './selfies'
import { monsoonStreet } from './street'
import { teaGarden } from './tea'
import { rainyWindow } from './window'

/**
 * The values are the functions themselves, so a picture is drawn when its entry is called. Typing
 * the keys by PhotoName lets the compiler report an entry that is absent or misspelt. The kites
 * function takes an optional flag; called through this type it gets no argument and uses its
 * default of false.
 */
export const photos: Record<PhotoName, () => Drawing> = {
  'river-boats': riverBoats,
  'monsoon-street': monsoonStreet,
  'tea-garden': teaGarden,
  'coxs-bazar': coxsBazar,
  biryani,
  alpona,
  'ginger-cat': gingerCat,
  'old-town': oldTown,
  'rainy-window': rainyWindow,
  'balcony-garden': balconyGarden,
  kites,
  'hill-sunrise': hillSunrise,
  'selfie-farzana': selfieFarzana,
  'selfie-tanvir': selfieTanvir,
  'night-lake': nightLake,
  cricket,
  'mustard-field': mustardField,
  sundarbans,
  ilish,
  mangoes,
  'rickshaw-art': rickshawArt,
  kadam,
  fuchka,
  'paper-boat': paperBoat,
}
