/** refused: the person or the system said no. missing: this phone cannot do it. busy: the same system screen is open. */
type PlatformErrorCode = 'refused' | 'missing' | 'busy' | 'failed'

/** Its message is fit for an alert. */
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
