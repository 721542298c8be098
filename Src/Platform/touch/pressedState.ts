/** Tells screen readers that a button is on. Android has no "pressed" state, only "selected". */
export const pressedState = (isOn: boolean | undefined) => ({ 'aria-selected': isOn })
