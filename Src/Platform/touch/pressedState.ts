/** That a button is on. A phone's screen reader knows no pressed buttons, only selected ones. */
export const pressedState = (isOn: boolean | undefined) => ({ 'aria-selected': isOn })
