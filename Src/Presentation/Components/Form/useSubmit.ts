import { useState } from 'react'
import { extractApiErrorMessage, mayHaveSucceeded, RequestError } from '@/Core/Network'
import { isRecord } from '@/Core/records'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { showAlert } from '@/Platform/dialogs/alert'
import { useBusy } from '@/Presentation/Hooks/useBusy'
import { useIsMounted } from '@/Presentation/Hooks/useIsMounted'
import type { FieldState } from './Field'

/** Error texts by field name, in the order of the fields on the screen. */
type FieldErrors<Name extends string> = { [Field in Name]?: string | false }

/** Thrown by `send` for field errors that only a request can find, such as a name that is taken. */
export class FieldError<Name extends string> extends RequestError {
  constructor(readonly fieldErrors: FieldErrors<Name>) {
    super(Object.values(fieldErrors).find(Boolean) as string, 400)
  }
}

export interface SubmitOptions<Name extends string, Result> {
  /** The form's values. Field errors from `send` are shown until these change. */
  values?: unknown
  /** Returns the errors by field. Nothing is sent while there are any. */
  validate?(): FieldErrors<Name>
  send(): Promise<Result>
  /**
   * For an update whose response was lost: checks whether the server applied it. `undefined`: it
   * did not, or that is unknown. To create something, use `idempotentCreate` instead, which also
   * checks before a retry.
   */
  findResult?(): Promise<Result | undefined>
  onSuccess?(result: Result): void | Promise<void>
  /** The title of the dialog that says why it failed. */
  failureTitle?: string
  /** The dialog for an unknown outcome: tells the user whether it is safe to press again. */
  unknownOutcomeDialog?: readonly [title: string, message: string]
  /** Replaces the dialogs. `isOutcomeUnknown`: the call may have succeeded all the same. */
  onFailure?(reason: string, details: { error: unknown; isOutcomeUnknown: boolean }): void
}

interface SubmitAttempt<Name extends string> {
  count: number
  /** Fields that were invalid at the last press. Only these show errors while the user types. */
  invalidFields: Name[]
  serverErrors: FieldErrors<Name>
  values?: unknown
}

const fieldsWithErrors = <Name extends string>(errors: FieldErrors<Name>) =>
  (Object.keys(errors) as Name[]).filter((name) => errors[name])

/** Compares field by field: many forms create a new `values` object on every render. */
function isShallowEqual(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true
  if (!isRecord(a) || !isRecord(b)) return false
  const names = Object.keys({ ...a, ...b })
  return names.every((name) => Object.is(a[name], b[name]))
}

/**
 * Submits a form, one call at a time, and shows errors at their fields. If the session ends during
 * the call, its result is ignored: another user may have signed in.
 */
export function useSubmit<Name extends string, Result>(options: SubmitOptions<Name, Result>) {
  const {
    values,
    validate,
    send,
    findResult,
    onSuccess,
    failureTitle,
    unknownOutcomeDialog,
    onFailure,
  } = options
  const [busy, runUnlessBusy] = useBusy()
  const isMounted = useIsMounted()
  const [lastAttempt, setLastAttempt] = useState<SubmitAttempt<Name>>({
    count: 0,
    invalidFields: [],
    serverErrors: {},
  })

  const showFieldErrors = (invalidFields: Name[], serverErrors: FieldErrors<Name> = {}) =>
    setLastAttempt(({ count }) => ({ count: count + 1, invalidFields, serverErrors, values }))

  /**
   * Shows a `FieldError` at its fields if the form is still open. Otherwise the error goes to
   * `onFailure` or, without it, into a dialog.
   */
  const showError = (error: unknown) => {
    if (error instanceof FieldError && isMounted()) return showFieldErrors([], error.fieldErrors)
    const reason = extractApiErrorMessage(error)
    if (onFailure) onFailure(reason, { error, isOutcomeUnknown: mayHaveSucceeded(error) })
    else if (unknownOutcomeDialog && mayHaveSucceeded(error))
      void showAlert(...unknownOutcomeDialog)
    else void showAlert(failureTitle ?? reason, failureTitle && reason)
  }

  const press = () =>
    runUnlessBusy(async () => {
      const invalidFields = fieldsWithErrors(validate?.() ?? {})
      showFieldErrors(invalidFields)
      if (invalidFields.length > 0) return
      const session = sessionNumber()
      const isSessionOver = () => session !== sessionNumber()
      let result: Result
      try {
        result = await send()
      } catch (error) {
        if (isSessionOver()) return
        const foundResult = mayHaveSucceeded(error)
          ? await findResult?.().catch(() => undefined)
          : undefined
        if (isSessionOver()) return
        if (foundResult === undefined) return showError(error)
        result = foundResult
      }
      if (!isSessionOver()) await onSuccess?.(result)
    })

  const currentErrors = lastAttempt.invalidFields.length > 0 ? validate?.() : undefined
  const serverErrors: FieldErrors<Name> = isShallowEqual(lastAttempt.values, values)
    ? lastAttempt.serverErrors
    : {}
  const errorFor = (name: Name): string | undefined => {
    const currentError = lastAttempt.invalidFields.includes(name) && currentErrors?.[name]
    return currentError || serverErrors[name] || undefined
  }
  const [firstInvalid] = [
    ...lastAttempt.invalidFields,
    ...fieldsWithErrors(lastAttempt.serverErrors),
  ]

  /** Props for a field: its error, and for the first field with an error the signal to scroll. */
  const field = (name: Name): FieldState => ({
    error: errorFor(name),
    scrollTrigger: name === firstInvalid ? lastAttempt.count : undefined,
  })
  return { busy, press, field }
}
