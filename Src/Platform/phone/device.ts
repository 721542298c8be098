import { getAndroidId } from 'expo-application'
import * as Phone from 'expo-device'
import { Dimensions } from 'react-native'
import type { DeviceInfo } from './device.types'

export type { Device } from './device.types'

export const deviceInfo: DeviceInfo = async () => ({
  id: getAndroidId(),
  brand: Phone.brand ?? Phone.manufacturer ?? '',
  model: Phone.modelName ?? '',
  systemName: Phone.osName ?? '',
  systemVersion: Phone.osVersion ?? '',
  apiLevel: Phone.platformApiLevel ?? 0,
  screenHeight: Dimensions.get('screen').height,
})
