/** Whether a screen reader is on. */
export type UseScreenReader = () => boolean
