import { type CameraDevice, getDefaultCameraDevice } from 'react-native-vision-camera'
import { getPermissionStatus } from '../phone/permissions'
import type { FindCameras } from './Camera.types'

const MAX_ZOOM_FACTOR = 10
const knownDevices = new Map<string, CameraDevice>()

export const findCameras: FindCameras = async () => {
  if ((await getPermissionStatus('camera')) !== 'granted') return []
  const cameraInfos = await Promise.all(
    (['back', 'front'] as const).map(async (side) => {
      const device = await getDefaultCameraDevice(side).catch(() => undefined)
      if (!device) return []
      // Reuses the first `CameraDevice`: with a new object the package would reopen the camera.
      if (!knownDevices.has(device.id)) knownDevices.set(device.id, device)
      const maxZoom = Math.min(MAX_ZOOM_FACTOR, device.maxZoom)
      return {
        id: device.id,
        side,
        flash: device.hasTorch,
        focus: device.supportsFocusMetering,
        minZoom: device.minZoom,
        neutralZoom: Math.min(Math.max(1, device.minZoom), maxZoom),
        maxZoom,
        fps60: device.supportsFPS(60),
      }
    }),
  )
  return cameraInfos.flat()
}

export function findDevice(id: string): CameraDevice | undefined {
  return knownDevices.get(id)
}
