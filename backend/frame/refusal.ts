/** A call that is turned down: the status and one plain sentence that the app may show. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
    /** What the answer carries beside the sentence. */
    readonly responseObject?: unknown,
  ) {
    super(message)
  }
}

/** For the few answers that hold more than a `responseObject`. */
export class Reply {
  constructor(
    readonly responseObject: unknown,
    readonly extras: { message?: string; beside?: Record<string, unknown> } = {},
  ) {}
}
