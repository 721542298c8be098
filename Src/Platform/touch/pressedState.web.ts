export const pressedState = (isOn: boolean | undefined) => ({ 'aria-pressed': isOn })
