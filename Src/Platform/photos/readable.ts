import type { PickedMedia, PickOptions } from './mediaPicker.types'

/**
 * Reads what was chosen, one after the other, for phones with little memory. One file that cannot be
 * read does not take the others along; it raises only when nothing is left.
 */
export async function readableOf<T>(
  chosen: T[],
  read: (one: T) => Promise<PickedMedia>,
  onSkipped?: PickOptions['onSkipped'],
): Promise<PickedMedia[]> {
  const media: PickedMedia[] = []
  let failure: unknown
  for (const one of chosen) {
    try {
      media.push(await read(one))
    } catch (error) {
      failure = error
    }
  }
  if (failure && !media.length) throw failure
  if (failure) onSkipped?.()
  return media
}
