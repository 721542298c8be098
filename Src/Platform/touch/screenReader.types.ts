/** Whether somebody has the screen read out. */
export type UseScreenReader = () => boolean
