import { RequestError } from '@/Core/Network'
import { showAlert } from '@/Platform/alert'

/** Shows the server's reason, or the given sentence when it has none. */
export function sayWhyNot(failure: unknown, withoutReason: string): Promise<void> {
  const isKnown = failure instanceof RequestError
  const text = isKnown ? failure.message || withoutReason : 'Network error. Please try again.'
  return showAlert('Error', text)
}
