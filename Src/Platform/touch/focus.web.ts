import type { MoveFocus } from './focus.types'

export const moveFocus: MoveFocus = (view) => view?.focus()
