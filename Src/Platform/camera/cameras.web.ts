import { getPermissionStatus } from '../phone/permissions'
import type { FindCameras } from './Camera.types'

export const findCameras: FindCameras = async () => {
  if ((await getPermissionStatus('camera')) !== 'granted') return []
  const devices = await navigator.mediaDevices.enumerateDevices()
  const cameraDevices = devices.filter(({ kind }) => kind === 'videoinput').slice(0, 2)
  return cameraDevices.map(({ deviceId }, index) => ({
    id: deviceId,
    // A computer's only camera faces the user.
    side: index === 0 && cameraDevices.length > 1 ? 'back' : 'front',
    flash: false,
    focus: false,
    minZoom: 1,
    neutralZoom: 1,
    maxZoom: 10,
    fps60: false,
  }))
}
