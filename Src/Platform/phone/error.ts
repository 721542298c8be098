/**
 * refused: the user or Android did not allow it. missing: this phone or build cannot do it. busy:
 * the camera or tool is already in use.
 */
type PlatformErrorCode = 'refused' | 'missing' | 'busy' | 'failed'

/** The message may be shown to the user, untranslated. */
export class PlatformError extends Error {
  override name = 'PlatformError'

  constructor(
    readonly code: PlatformErrorCode,
    message: string,
    options?: ErrorOptions,
  ) {
    super(message, options)
  }
}
