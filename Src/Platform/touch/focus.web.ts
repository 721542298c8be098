import type { FocusDialog, MoveFocus } from './focus.types'

export const moveFocus: MoveFocus = (view) => view?.focus()

export const focusDialog: FocusDialog = (view) => {
  const dialog = view as unknown as HTMLElement | null
  const previousElement = document.activeElement
  const isInside = () => !!dialog?.contains(document.activeElement)
  if (dialog && !dialog.ariaLabel) {
    dialog.ariaLabel = dialog.querySelector('h1, h2, h3, [role=heading]')?.textContent ?? null
  }
  if (!isInside()) dialog?.focus({ preventScroll: true })
  return () => {
    const hadFocus = isInside() || document.activeElement === document.body
    // After a timeout, since elements below a modal dialog are `inert` until it has closed.
    setTimeout(() => {
      const canRestore = document.activeElement === document.body || isInside()
      if (hadFocus && canRestore && previousElement instanceof HTMLElement)
        previousElement.focus({ preventScroll: true })
    })
  }
}
