/*
 * Provides the sample sounds as plain data. Their order matters: the sound records take their ids
 * from the position in `sampleSounds`, and the sample videos refer to sounds by these numbers. The
 * original sound must stay first and the paused one second.
 */
import { type TuneName, tuneNames } from '../media/catalogue'

type SampleSound = {
  title: string
  /** `id` of the person it belongs to. */
  by?: number
  tune: TuneName
}

const titles = [
  'টিনের চালে বৃষ্টি',
  'River flute at dusk',
  'একতারা আর বিকেল',
  'First morning of Boishakh',
  'নূপুর',
  'Fog over Sreemangal',
  'ছাদের গিটার',
  'Night train to Sylhet',
  'চায়ের দোকানের রেডিও',
  'Rickshaw bells',
  'মেলার ঢোল',
  'Slow boat, long story',
  'পাখির ডাকের আগে',
  'Power cut lullaby',
  'পদ্মার পাড়',
  'Kite string',
  'আম্মার গুনগুন',
  'Last bus home',
  'ভেজা মাটির গন্ধ',
  'Two taka jhalmuri',
  'শিউলি ঝরা সকাল',
  'Rooftop cricket',
  'নানাবাড়ির পুকুর',
  'Tea, no sugar',
  'হাটবারের গান',
  'Monsoon in minor',
  'দোতারা ও আমি',
  'Ferry horn waltz',
  'আলপনা',
  'Old Dhaka, new strings',
]

/** An original sound: recorded with a video of its owner. */
export const originalSound: SampleSound = { title: 'কফি হাউস, আমার গলায়', by: 109, tune: 'one-string' }
/** The sound that the staff has paused. */
export const pausedSound: SampleSound = { title: 'Borrowed chorus', by: 204, tune: 'night-train' }

/**
 * Thirty titles with two suffixes make 60 names; 58 are kept, which gives 60 sounds together with
 * the two in front.
 */
const titleSuffixes = ['', ' (slow)']

/**
 * Every third generated sound has no owner. The others get ids from 201 to 240: index 1 gives 208,
 * and index 6 gives 201 + 42 % 40 = 203.
 */
export const sampleSounds: SampleSound[] = [
  originalSound,
  pausedSound,
  ...titleSuffixes
    .flatMap((suffix) => titles.map((title) => title + suffix))
    .slice(0, 58)
    .map((title, index) => ({
      title,
      by: index % 3 === 2 ? undefined : 201 + ((index * 7) % 40),
      tune: tuneNames[index % tuneNames.length] as TuneName,
    })),
]
