/*
 * Works out the new list of cover photos for an edit.
 */
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { toStoredUrl } from '../frame/urls'

const maxCovers = 3

/** The cover photos after an edit: those that stay, then the uploaded ones. */
export function readCovers(call: Call, current: string[]): string[] {
  const photos = call.has('current_photos') ? call.json('current_photos') : current
  if (!Array.isArray(photos) || !photos.every((entry) => typeof entry === 'string'))
    throw new HttpError(400, 'The list of covers could not be read.')
  // Counted before saveFiles runs, so a refused edit stores no files. Two kept and one uploaded
  // make 3 and pass; three kept and one uploaded are refused.
  if (photos.length + call.files('cover_photos').length > maxCovers)
    throw new HttpError(400, `A profile has at most ${maxCovers} covers.`)
  return [...photos.map(toStoredUrl), ...call.saveFiles('cover_photos')]
}
