import type { UseScreenReader } from './screenReader.types'

/** Always `false`: browsers do not reveal it, and React Native for Web would always say `true`. */
export const useScreenReader: UseScreenReader = () => false
