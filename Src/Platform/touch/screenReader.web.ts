import type { UseScreenReader } from './screenReader.types'

/** A browser tells nobody, and the toolkit takes that for a yes. */
export const useScreenReader: UseScreenReader = () => false
