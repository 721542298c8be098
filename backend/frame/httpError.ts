/** Throw it to refuse a call, with a status code and a message that the app may show. */
export class HttpError extends Error {
  constructor(
    readonly status: number,
    message: string,
    /** Data for the app, sent along with the message. */
    readonly responseObject?: unknown,
  ) {
    super(message)
  }
}

/** Lets a handler return a message, or fields beside `responseObject`. */
export class HandlerResult {
  constructor(
    readonly responseObject: unknown,
    readonly extras: { message?: string; topLevelFields?: Record<string, unknown> } = {},
  ) {}
}
