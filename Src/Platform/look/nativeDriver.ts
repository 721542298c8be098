/** Lets `Animated` run natively on a phone. For animations of opacity and transforms only. */
export const nativeDriver = { useNativeDriver: process.env.EXPO_OS !== 'web' }
