import { nativeApplicationVersion } from 'expo-application'

/** The version that people see in the store, such as "1.2.0". */
export const appVersion: string = nativeApplicationVersion ?? ''
