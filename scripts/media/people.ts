/*
 * Gives a numbered person a face that stays the same from run to run, with no stored state and no
 * random source. faceOf scrambles the number, uses the result to choose from short lists of
 * colours and features, and then lays the hand-written entries of known on top. Changing the
 * length or order of a list therefore changes the faces of people who are not fully described.
 */
import type { Face } from './faces'

const skins = ['#c68a5e', '#a86d45', '#8f5a38', '#d49c70', '#b67a50', '#7d4c30']
const cloths = [
  '#d9473f',
  '#1f7a6d',
  '#3d5aa8',
  '#e0922f',
  '#8a3f7f',
  '#2f8f5a',
  '#c2356a',
  '#35708f',
  '#f0e6d2',
  '#6a4fa0',
]
const trims = ['#ffd24a', '#fff0d0', '#ff9a6a', '#8fe0c8', '#f7b0c8']

/** Who looks how. Whoever is not described gets a look of their own from their number. */
const known: Record<number, Partial<Face>> = {
  101: {
    style: 'bun',
    skin: '#c68a5e',
    dress: 'saree',
    cloth: '#c2356a',
    trim: '#ffd24a',
    tip: true,
    mouth: 'smile',
  },
  102: {
    style: 'side',
    skin: '#a86d45',
    dress: 'shirt',
    cloth: '#2f6f8f',
    beard: 'stubble',
    mouth: 'laugh',
  },
  103: {
    style: 'bob',
    skin: '#d49c70',
    dress: 'kameez',
    cloth: '#e0922f',
    trim: '#1f7a6d',
    mouth: 'laugh',
  },
  104: {
    style: 'short',
    skin: '#8f5a38',
    dress: 'panjabi',
    cloth: '#f0e6d2',
    trim: '#b0703a',
    beard: 'moustache',
    mouth: 'smile',
  },
  105: { style: 'scarf', skin: '#d49c70', cloth: '#6a8fc0', trim: '#fff0d0', mouth: 'calm' },
  106: {
    style: 'long',
    skin: '#b67a50',
    dress: 'saree',
    cloth: '#1f7a6d',
    trim: '#ff9a6a',
    tip: true,
    mouth: 'calm',
    glasses: true,
  },
  107: {
    style: 'cap',
    skin: '#a86d45',
    dress: 'panjabi',
    cloth: '#e8eef2',
    trim: '#5f7f8f',
    beard: 'full',
    mouth: 'smile',
  },
  108: {
    style: 'curly',
    skin: '#8f5a38',
    dress: 'round',
    cloth: '#2a2f45',
    trim: '#ffb32e',
    mouth: 'smile',
  },
  109: { style: 'scarf', skin: '#c68a5e', cloth: '#b8324a', trim: '#ffd24a', mouth: 'laugh' },
  218: { style: 'long', tip: true },
  250: { style: 'braid', tip: true },
}

/** The women among the people from 201 on. */
const women = new Set([
  201, 202, 205, 207, 209, 212, 215, 216, 218, 220, 222, 224, 226, 228, 231, 233, 235, 237, 239,
  241, 242, 244, 246, 248, 250, 260,
])

/**
 * Sixty numbers in all: 101 to 109, 201 to 250, and 260.
 */
export const portraitNumbers = [
  101,
  102,
  103,
  104,
  105,
  106,
  107,
  108,
  109,
  ...Array.from({ length: 50 }, (_, index) => 201 + index),
  260,
]

/**
 * Wraps round the list, so the number must be a whole one, not negative, and the list not empty;
 * otherwise the cast hides an undefined.
 */
const pick = <T>(list: readonly T[], number: number): T => list[number % list.length] as T

export const faceOf = (number: number): Face => {
  const mixed = Math.imul(number, 2654435761)
  // The unsigned shifts keep turn from going negative, which pick and the remainders below rely
  // on.
  const turn = (mixed ^ (mixed >>> 13)) >>> 7
  const isWoman = women.has(number)
  const styles = isWoman
    ? (['long', 'scarf', 'bun', 'bob', 'braid', 'scarf', 'long'] as const)
    : (['short', 'side', 'curly', 'short', 'balding', 'side', 'cap'] as const)
  // Uses the plain number, so neighbours step through the list: 203 leaves remainder 0 and gets
  // 'short', 204 gets 'side'. Repeated entries come up more often.
  const style = pick(styles, number)
  const isOld = style === 'balding' || turn % 11 === 0
  // Later spreads win. Numbers below 200 are not in women and could draw a beard, so those
  // features are reset before known has the last word. For 218 the list gives 'scarf', and known
  // turns it into 'long'.
  return {
    skin: pick(skins, turn),
    hair: isOld ? '#8d8a8c' : pick(['#1d1518', '#2a1c1a', '#17131c'], turn),
    style,
    beard: isWoman
      ? undefined
      : pick([undefined, 'stubble', 'full', undefined, 'moustache'] as const, turn >> 2),
    glasses: turn % 4 === 1,
    tip: isWoman && style !== 'scarf' && turn % 3 === 0,
    mouth: pick(['smile', 'smile', 'laugh', 'calm'] as const, turn >> 1),
    dress: isWoman
      ? pick(['kameez', 'saree', 'kameez', 'round'] as const, turn)
      : pick(['shirt', 'round', 'panjabi', 'shirt'] as const, turn),
    cloth: pick(cloths, turn >> 1),
    trim: pick(trims, turn),
    ...(number < 200 && { hair: '#1d1518', beard: undefined, glasses: false, tip: false }),
    ...known[number],
  }
}
