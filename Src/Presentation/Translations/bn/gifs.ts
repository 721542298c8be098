import type { gifs as english } from '../en/gifs'
import type { Translation } from '../keys'

export const gifs: Translation<typeof english> = {
  title: 'জিআইএফ বেছে নিন',
  poweredBy: 'Powered by GIPHY',
  hint: 'জিআইএফ খুঁজুন...',
  search: 'খুঁজুন',
  noneFound: 'এই নামে কোনো জিআইএফ পাওয়া যায়নি।',
  noneAvailable: 'এখন কোনো জিআইএফ নেই।',
  notLoaded: 'জিআইএফ লোড করা যায়নি',
}
