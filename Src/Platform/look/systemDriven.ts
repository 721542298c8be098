/** For animations of opacity and place: the system of a phone runs them by itself, a browser cannot. */
export const systemDriven = { useNativeDriver: process.env.EXPO_OS !== 'web' }
