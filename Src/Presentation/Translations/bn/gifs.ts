import type { gifs as english } from '../en/gifs'
import type { Translation } from '../keys'

export const gifs: Translation<typeof english> = {
  poweredBy: 'Powered by GIPHY',
  hint: 'GIF খুঁজুন...',
  search: 'খুঁজুন',
  noneFound: 'এই নামে কোনো GIF পাওয়া যায়নি।',
  noneAvailable: 'এখন কোনো GIF নেই।',
  notLoaded: 'GIF লোড করা যায়নি',
}
