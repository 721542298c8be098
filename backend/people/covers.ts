import { keptAddress } from '../frame/addresses'
import type { Call } from '../frame/call'
import { Refusal } from '../frame/refusal'

const mostCovers = 3

/** The cover photos after an edit: those that stay, then the uploaded ones. */
export function sentCovers(call: Call, present: string[]): string[] {
  const photos = call.has('current_photos') ? call.json('current_photos') : present
  if (!Array.isArray(photos) || !photos.every((entry) => typeof entry === 'string'))
    throw new Refusal(400, 'The list of covers could not be read.')
  if (photos.length + call.files('cover_photos').length > mostCovers)
    throw new Refusal(400, `A profile has at most ${mostCovers} covers.`)
  return [...photos.map(keptAddress), ...call.saveFiles('cover_photos')]
}
