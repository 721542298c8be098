import { useCallback, useEffect, useState } from 'react'
import type { CameraInfo } from '@/Platform/camera/Camera.types'
import { findCameras } from '@/Platform/camera/cameras'
import { onAppState } from '@/Platform/frame/appState'
import { openAppSettings } from '@/Platform/otherApps/links'
import { askPermission, getPermissionStatus } from '@/Platform/phone/permissions'

type PermissionKind = 'camera' | 'microphone'

interface Cameras {
  /** The camera permission; `undefined`: not known yet. */
  isAllowed?: boolean
  cameras?: CameraInfo[]
  /** The microphone permission. Without it videos are recorded without sound. */
  hasMicrophone?: boolean
  ask(kind?: PermissionKind): Promise<void>
}

/**
 * For an "Allow" button: asks for the permission, or opens the settings if Android will not ask.
 */
export async function requestAccess(
  kind: PermissionKind,
  requestPermission: Cameras['ask'],
): Promise<void> {
  const statusBefore = await getPermissionStatus(kind)
  // Ask even after a permanent refusal: the user may have reset it in the settings.
  await requestPermission(kind)
  if (statusBefore === 'blocked' && (await getPermissionStatus(kind)) === 'blocked')
    await openAppSettings()
}

/**
 * The phone's cameras, as soon as `isEnabled`. Asks for the permission once, and checks it again
 * when the user returns to the app, such as from the settings.
 */
export function useCameras(isEnabled = true): Cameras {
  const [state, setState] = useState<Omit<Cameras, 'ask'>>({})

  const refresh = useCallback(async (permissionStatus: ReturnType<typeof getPermissionStatus>) => {
    const isAllowed = (await permissionStatus) === 'granted'
    const [cameras, microphone] = await Promise.all([
      isAllowed ? findCameras() : undefined,
      getPermissionStatus('microphone'),
    ])
    setState({ isAllowed, cameras, hasMicrophone: microphone === 'granted' })
  }, [])

  useEffect(() => {
    if (!isEnabled) return
    void refresh(askPermission('camera'))
    return onAppState((appState) => {
      if (appState === 'active') void refresh(getPermissionStatus('camera'))
    })
  }, [refresh, isEnabled])
  const ask = async (kind: PermissionKind = 'camera') => {
    await askPermission(kind)
    await refresh(getPermissionStatus('camera'))
  }
  return { ...state, ask }
}
