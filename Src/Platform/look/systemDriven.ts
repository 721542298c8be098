/** Lets `Animated` run natively on a phone. For animations of opacity and transforms only. */
export const systemDriven = { useNativeDriver: process.env.EXPO_OS !== 'web' }
