import type { LendFocus, MoveFocus } from './focus.types'

export const moveFocus: MoveFocus = (view) => view?.focus()

export const lendFocus: LendFocus = (view) => {
  const dialog = view as unknown as HTMLElement | null
  const before = document.activeElement
  const isInside = () => !!dialog?.contains(document.activeElement)
  if (dialog && !dialog.ariaLabel) {
    dialog.ariaLabel = dialog.querySelector('h1, h2, h3, [role=heading]')?.textContent ?? null
  }
  if (!isInside()) dialog?.focus({ preventScroll: true })
  return () => {
    const mayTake = isInside() || document.activeElement === document.body
    // After a timeout, since elements below a modal dialog are `inert` until it has closed.
    setTimeout(() => {
      const isFree = document.activeElement === document.body || isInside()
      if (mayTake && isFree && before instanceof HTMLElement) before.focus({ preventScroll: true })
    })
  }
}
