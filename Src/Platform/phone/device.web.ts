import { randomUUID } from 'expo-crypto'
import { phoneStorage } from '../stores/stores'
import type { DeviceInfo } from './device.types'

export type { Device } from './device.types'

const ID_KEY = 'device-id'

export const deviceInfo: DeviceInfo = async () => {
  let id = phoneStorage.get(ID_KEY)
  if (!id) {
    id = randomUUID()
    phoneStorage.set(ID_KEY, id)
  }
  return {
    id,
    brand: 'Browser',
    model: 'phone',
    systemName: 'Android',
    systemVersion: '14',
    apiLevel: 34,
    screenHeight: window.innerHeight,
  }
}
