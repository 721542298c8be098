import type { PickedMedia, PickOptions } from './mediaPicker.types'

/**
 * Reads the chosen files one after the other, for phones with little memory. Skips files that
 * cannot be read, and throws only if none is left.
 */
export async function readableOf<T>(
  chosen: T[],
  read: (one: T) => Promise<PickedMedia>,
  { max = chosen.length, onSkipped, onTooMany }: Partial<PickOptions> = {},
): Promise<PickedMedia[]> {
  const media: PickedMedia[] = []
  let failure: unknown
  for (const one of chosen.slice(0, max)) {
    try {
      media.push(await read(one))
    } catch (error) {
      failure = error
    }
  }
  if (failure && !media.length) throw failure
  if (failure) onSkipped?.()
  if (chosen.length > max) onTooMany?.()
  return media
}
