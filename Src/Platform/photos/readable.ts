import type { PickedMedia, PickOptions } from './mediaPicker.types'

/**
 * Reads the chosen files one after the other, for phones with little memory. Skips files that
 * cannot be read, and throws only if none is left.
 */
export async function readPickedFiles<T>(
  files: T[],
  read: (file: T) => Promise<PickedMedia>,
  { max = files.length, onSkipped, onTooMany }: Partial<PickOptions> = {},
): Promise<PickedMedia[]> {
  const media: PickedMedia[] = []
  let lastError: unknown
  for (const file of files.slice(0, max)) {
    try {
      media.push(await read(file))
    } catch (error) {
      lastError = error
    }
  }
  if (lastError && !media.length) throw lastError
  if (lastError) onSkipped?.()
  if (files.length > max) onTooMany?.()
  return media
}
